using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Profile;

namespace Krelo.Ai;

/// <summary>Creates the companions of one kind.</summary>
public sealed class SpawnPet(int idPet)
{
    public readonly int idPet = idPet;
    /// <summary>Path of their template.</summary>
    public readonly string pet = ObjectDataManager.PetPath(idPet);

    public SceneObject GetObject() => SmartPool.Instance.Spawn(pet);
}

/// <summary>Level of a companion.</summary>
public sealed class PetLevel : CharacterLevel
{
    public PetLevel(List<DataLevel> levels)
    {
        ListDataLevel = levels;
        LevelMin = 0;
        LevelMax = 100;
    }
}

/// <summary>Ignores all hits, because companions can't be hurt.</summary>
public sealed class PetTakeDamage(BaseCharacterController control) : TakeDamage(control)
{
    protected override void DoAction() { }
    public override void OnTakeAttack() { }
    public override void OnGetAttack() { }
}

/// <summary>Sounds of a companion.</summary>
public sealed class PetSoundController : CharacterSoundController
{
    /// <summary>Volume of its footsteps, lower than those of the hero.</summary>
    const float StepVolume = 0.6f;

    public string[] s_run = [];

    public void PlayRun() => PlayOneOf(s_run, StepVolume);
}

/// <summary>Runs the AI of a companion.</summary>
public sealed class AutoPetController(PetController control) : AutoController(control)
{
    public PetAISkill? aiBase { get => _aiBase as PetAISkill; set => _aiBase = value; }

    public static AutoPetController GetInstance(PetController control) => new(control) { aiBase = new(control) };

    public override void AddAI() { }
    public override void Update(float deltaTime) => _aiBase?.UpdateAI(deltaTime);
}
