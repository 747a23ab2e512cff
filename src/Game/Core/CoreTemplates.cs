using Krelo.Engine;

namespace Krelo.Core;

/// <summary>What this folder can make by path.</summary>
public static class CoreTemplates
{
    public static void Register(Templates templates)
    {
        templates.Register<LanguageManager>("Managers/LanguageManager");
        templates.Register<PlayerPrefManager>("Managers/PlayerPrefManager");
    }
}
