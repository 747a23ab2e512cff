using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Ai;

/// <summary>The companions of one kind in a match.</summary>
public sealed class SpawnPet(int idPet)
{
    public readonly int idPet = idPet;
    /// <summary>Its template.</summary>
    public readonly string pet = ObjectDataManager.PetPath(idPet);

    public SceneObject GetObject() => SmartPool.Instance.Spawn(pet);
}

/// <summary>The level of a companion.</summary>
public sealed class PetLevel : CharacterLevel
{
    public PetLevel(List<DataLevel> levels) => (ListDataLevel, LevelMin, LevelMax) = (levels, 0, 100);
}

/// <summary>Nothing hurts a companion.</summary>
public sealed class PetTakeDamage(BaseCharacterController control) : TakeDamage(control)
{
    protected override void DoAction() { }
    public override void OnTakeAttack() { }
    public override void OnGetAttack() { }
}

/// <summary>What a companion lets others hear.</summary>
public sealed class PetSoundController : CharacterSoundController
{
    /// <summary>Against the hero's own steps, which lead.</summary>
    const float StepVolume = 0.6f;

    public string[] s_run = [];

    public void PlayRun() => PlayOneOf(s_run, StepVolume);
}

/// <summary>Runs the mind of a companion.</summary>
public sealed class AutoPetController(PetController control) : AutoController(control)
{
    public PetAISkill? aiBase { get => _aiBase as PetAISkill; set => _aiBase = value; }

    public static AutoPetController GetInstance(PetController control) => new(control) { aiBase = new(control) };

    public override void AddAI() { }
    public override void Update(float deltaTime) => _aiBase?.UpdateAI(deltaTime);
}
