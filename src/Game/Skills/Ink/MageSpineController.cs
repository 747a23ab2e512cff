/*
 * Gives typed access to Murex's controller and view; playing is inherited, and the casts throw for
 * objects of other types.
 */
using Krelo.Combat;

namespace Krelo.Skills;

/// <summary>The names of Murex's clips.</summary>
public sealed class MageSpineView : PlayerSpineView;

/// <summary>Plays Murex's clips.</summary>
public sealed class MageSpineController(PlayerController hero, SpineView? view) : PlayerSpineController(hero, view)
{
    public MageController mage => (MageController)control;
    [PublicApi] public MageSpineView mageView => (MageSpineView)view!;
}
