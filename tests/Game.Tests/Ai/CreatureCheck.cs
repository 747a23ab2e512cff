/*
 * Reads all creatures from the CreatureReader and collects a readable fault for each broken rule.
 * Run sorts them: shots go to CheckShot, creatures with a number or an owner go to Check, and
 * leftovers are reported as unused. Check fills a plain EnemyController with the creature's words,
 * looks up its figure and mind, and hands them to the checks for clips, attacks, role, sounds and
 * words. They all add to the shared faults list, so one pass can report many mistakes. The stage
 * provides figures, drawings and templates, and ObjectDataManager the tables.
 */
using Krelo.Ai;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Tests.Ai;

/// <summary>Checks that all creatures follow the rules for fair fights. Each error says where it is, and what to do.</summary>
sealed class CreatureCheck(CreatureReader texts, Stage stage)
{
    const float MinWarning = 0.33f, MinBossWarning = 0.5f;  // seconds between the start of an attack and its hit

    /// <summary>
    /// Of gives the effect or sound that a clip event asks for, or null if the event is of another
    /// sort.
    /// </summary>
    readonly ClipEventNames effectEvents = new("fx_"), heard = new("hear_");
    /// <summary>
    /// Starts with what the reader itself found, so mistakes in reading come first in the result.
    /// </summary>
    readonly List<string> faults = [.. texts.Faults];

    public List<string> Run()
    {
        foreach (var creature in texts.All)
            if (creature.IsShot) CheckShot(creature);
            else if (creature.Id >= 0 || OwnerOf(creature) != null) Check(creature);
            else if (!creature.IsBase && creature.At.File != "kinds.txt")
                Fault(creature.At, $"nobody builds on \"{creature.Name}\", rides with it or walks in it. If it comes into fights, begin with its number");
        return faults;
    }

    /// <summary>The creature whose rider or second body this one is; null for none.</summary>
    Creature? OwnerOf(Creature creature) => texts.All.FirstOrDefault(other => other.Body.rider == creature.Name || other.Body.partner == creature.Name);

    /// <summary>Greatest playback speed of its attacks on the first difficulty.</summary>
    float PlaybackSpeed(Creature creature)
    {
        // Riders and partners have no row of their own in the tables, so the number of their owner
        // counts. Run lets nobody without number and owner come this far, so the owner exists.
        int id = creature.Id >= 0 ? creature.Id : OwnerOf(creature)!.Id;
        // The fastest row of all phases decides, because warnings must be long enough even then.
        // Without an entry in the table the speed is 1.
        return ObjectDataManager.Instance.dataLevelConfigPVE.GetValueOrDefault(id)?.dataState.Max(phase => phase.dataLevel.Max(row => row.SpeedAttack)) ?? 1;
    }

    void Fault(Place at, string what) => faults.Add($"{at}: {what}.");

    /// <summary>
    /// Points to the word that causes the fault if the creature has written it, otherwise to the
    /// creature's beginning.
    /// </summary>
    static Place At(Creature creature, string word) => creature.Fields.TryGetValue(word, out var found) ? found.At : creature.At;

    void Check(Creature creature)
    {
        var body = creature.Body;
        if (stage.Service<Figures>().Find(body.figure) is not { } figure)
        {
            Fault(At(creature, "figure"), $"there is no figure \"{body.figure}\". Name one of content/art/monsters or bosses");
            // Everything below needs the figure, so the check ends here; other faults let it go
            // on.
            return;
        }
        var controller = new EnemyController();
        // The controller never enters a stage: it holds the defaults, overwritten by the
        // creature's words, so the checks see the values that would count in a fight.
        creature.Fill(controller);
        var mind = CreatureReader.AIClassOf(creature);
        if (mind == null || !mind.IsSubclassOf(typeof(EnemyAIMain)))
            Fault(At(creature, "ai"), $"there is no mind \"{body.ai}\". Take the name of a class that builds on {nameof(EnemyAIMain)}");

        CheckClips(creature, controller, figure, mind);
        CheckAttacks(creature, creature.Attacks, "attack", figure, mind);
        // The word canChangeMode2 alone is enough, so that an empty second list is reported too.
        if (creature.Fields.ContainsKey("canChangeMode2") || creature.Attacks2.Count > 0) CheckAttacks(creature, creature.Attacks2, "attack2", figure, mind);
        CheckRole(creature, controller, body);
        CheckSounds(creature);
        CheckWords(At(creature, "passingWords"), controller.passingWords);
        CheckWords(At(creature, "lastWords"), controller.lastWords);
    }

    void CheckClips(Creature creature, EnemyController controller, FigureKind figure, Type? mind)
    {
        // Three things count as missing here: no clip for the role, a name the figure doesn't
        // know, and a clip without the event.
        if (figure.Role("a_die") is not { Length: > 0 } end || figure.Find(end)?.Events.Any(e => e.Name == "e_Die") != true)
            Fault(creature.At, $"{creature.Name} never leaves when it is finished. Give {figure.Name} a clip for a_die with the event e_Die");
        foreach (var (clip, moment) in figure.Clips.SelectMany(c => figure.Find(c)!.Events.Select(e => (c, e.Name))))
        {
            if (effectEvents.Of(moment) is { } effect && !Effects.Has(effect))
                Fault(creature.At, $"\"{clip}\" of {figure.Name} shows \"{moment}\", and there is no such effect");
            if (heard.Of(moment) is { } sound && !HasSound(sound))
                Fault(creature.At, $"\"{clip}\" of {figure.Name} plays \"{moment}\", and there is no such sound");
        }
        if (figure.Role("a_idle") == "") Fault(creature.At, $"{figure.Name} can't stand. Give it a clip for a_idle");
        // The clip for the entrance can come from the creature's own words or from the role of its
        // figure.
        bool enters = controller.haveShowTime && (controller.a_showTime != "" || figure.Role("a_showTime") != "");
        if (controller.haveShowTime && !enters)
            Fault(At(creature, "haveShowTime"), $"{creature.Name} can never be hurt: its entrance has no clip. Give {figure.Name} one for a_showTime");
        // The "or" joins the two names, so this reads as: one of these two minds, and no entrance.
        if (mind?.Name is "BossAI1" or "BossAI4" && !enters)
            Fault(At(creature, "ai"), $"{creature.Name} stands for ever when it only passes by. Give it haveShowTime and a clip for a_showTime");
        if (controller.trackIndexAttack != 1) Fault(At(creature, "trackIndexAttack"), "a strike on another track than 1 never ends. Leave this word out");
    }

    void CheckAttacks(Creature creature, List<AttackText> attacks, string word, FigureKind figure, Type? mind)
    {
        if (attacks.Count == 0) Fault(creature.At, $"{creature.Name} has nothing to do. Write at least one \"{word}\"");
        foreach (var (at, attack, places) in attacks)
        {
            // All is also true for an empty array, so the case without steps has to come first.
            if (attack.stepAttack.Length == 0) Fault(at, "this attack has no steps. Write them below it, moved in");
            else if (attack.stepAttack.All(s => s.typeStep is TypeStep.TelepostBack or TypeStep.TelepostToTarget))
                Fault(at, "this attack only leaps to and fro, and never ends. Add a strike or a wait");
            for (int i = 0; i < attack.stepAttack.Length; i++) CheckStep(attack.stepAttack[i], places[i], figure, mind);
            CheckWarnings(creature, attack.stepAttack, places, figure);
        }
    }

    /// <summary>Checks that players can see each hit coming.</summary>
    void CheckWarnings(Creature creature, StepAttack[] steps, List<Place> places, FigureKind figure)
    {
        // "seen" is the warning that the step just before gives. It begins at 0, so an attack that
        // opens with a hurting step is reported.
        float seen = 0, pace = PlaybackSpeed(creature), least = creature.Fields.ContainsKey("isBoss") ? MinBossWarning : MinWarning;
        for (int i = 0; i < steps.Length; i++)
        {
            var step = steps[i];
            var clip = steps[i].nameAnim == "" ? null : figure.Find(steps[i].nameAnim);
            // These steps hurt as soon as they begin, so their own clip can't warn and the step
            // before them has to.
            if (step.typeStep is TypeStep.RunThrowDamage or TypeStep.AttackToPlayerPosGround)
            {
                if (seen < least)
                    Fault(places[i],
                        "this hurts from its first moment, and nobody sees it coming. Put a strike or a wait before it that shows it: \"strike warn\"");
                if (step.typeStep == TypeStep.AttackToPlayerPosGround && !creature.Fields.ContainsKey("isFly"))
                    Fault(places[i], "only who flies can dive: this step never ends. Take another one, or give it isFly");
            }
            else if (clip != null && (step.typeStep == TypeStep.Attack || step.waitDamage))
            {
                // The first hit window counts, or the first shot if there is none. A clip with
                // neither gets the greatest float and is never too early.
                float first = clip.HitWindows.Count > 0
                    ? clip.HitWindows[0].From
                    : clip.Events.Where(e => e.Name == "e_shoot").Select(e => e.Time).DefaultIfEmpty(float.MaxValue).First();
                // Strikes are played faster at higher speed, so their warning shrinks. A hit at
                // 0.6 s with pace 1.5 comes after 0.4 s: enough for a common enemy (0.33), too
                // early for a boss (0.5). Other steps with waitDamage are taken at normal speed.
                if (step.typeStep == TypeStep.Attack) first /= pace;
                if (first < least)
                    Fault(places[i], $"\"{step.nameAnim}\" hits after {first:0.##} s. Let it draw back for at least {least} s, or nobody can step aside");
            }
            // Kept for the next step: a strike warns for its whole clip at the fastest pace, a
            // wait for its duration, anything else not at all. Warnings don't add up over several
            // steps.
            seen = step.typeStep == TypeStep.Attack ? (clip?.Length ?? 0) / pace : step.typeStep == TypeStep.Wait ? step.Wait : 0;
        }
    }

    void CheckStep(StepAttack step, Place at, FigureKind figure, Type? mind)
    {
        CheckWords(at, step.words);
        // Both must exist: the torn drawing in the figure's own folder, and the effect.
        if (step.sheds != "" && !(stage.Service<Art>().Has($"{figure.Folder}/{step.sheds}_torn") && Effects.Has("sheds_" + step.sheds)))
            Fault(at, $"who sheds \"{step.sheds}\" needs a drawing \"{step.sheds}_torn\" and an effect \"sheds_{step.sheds}\"");
        // Lists which steps each mind can bring to an end; a step it can't end would hold up the
        // attack for ever. Other minds, and a missing one, accept everything, so mind isn't null
        // where the fault is written.
        var known = mind?.Name switch
        {
            "BossAI1" or "BossAI4" => step.typeStep is TypeStep.Attack or TypeStep.Wait or TypeStep.SetPosZ,
            "BossAI0" or "BossAI5" or "BossAI6" => step.typeStep is not (TypeStep.MoveToPoint or TypeStep.AttackToPlayerPosGround),
            "BossAI2" => step.typeStep != TypeStep.MoveToPoint,
            _ => true,
        };
        if (!known) Fault(at, $"{mind!.Name} never ends this step. Take another one");
        bool needsClip = step.typeStep is TypeStep.Attack or TypeStep.RunThrowDamage or TypeStep.AttackToPlayerPosGround;
        if (step.nameAnim == "")
        {
            if (needsClip) Fault(at, "this step needs a clip: write its name after the first word");
            // Without a clip there is nothing more to check; steps that merely move or wait may go
            // without one.
            return;
        }
        if (!figure.Has(step.nameAnim))
        {
            Fault(at, $"{figure.Name} has no clip \"{step.nameAnim}\". It has {string.Join(", ", figure.Clips)}");
            return;
        }
        var clip = figure.Find(step.nameAnim)!;
        // Asks for exactly one hit window that begins at 0 or earlier and reaches the clip's end,
        // and for a loop. With a clip of 0.5 s, a hit from 0 to 0.5 passes, while 0.1 to 0.5 would
        // leave a harmless gap in each round.
        if (step.typeStep is TypeStep.RunThrowDamage or TypeStep.AttackToPlayerPosGround
            && !(step.loopAnim && clip.HitWindows is [{ From: <= 0 } whole] && whole.To >= clip.Length))
            Fault(at, $"this must hurt until it ends: \"{step.nameAnim}\" needs a hit over its whole length, and the step \"loops\". Runners have \"gallop\" for it, flyers \"drop\"");
        if (step.anim_sound is { } sound && !HasSound(sound)) Fault(at, $"there is no sound \"{sound}\"");
    }

    void CheckRole(Creature creature, EnemyController controller, CreatureBody body)
    {
        // A creature without a number has an owner here, because Run has made sure of it. It rides
        // if the owner names it as rider; a partner doesn't.
        bool rides = creature.Id < 0 && OwnerOf(creature)!.Body.rider == creature.Name, carries = body.rider != "";
        if (rides && !controller.isEventAfterFall) Fault(creature.At, "who is thrown off fights on only with isEventAfterFall");
        if (carries && texts.Find(body.rider) == null) Fault(At(creature, "rider"), $"there is no \"{body.rider}\". Write it below, without a number");
        // A partner must have no number, a child must have one. The patterns also fail if nobody
        // of that name is found.
        if (body.partner != "" && texts.Find(body.partner) is not { Id: < 0 })
            Fault(At(creature, "partner"), $"there is no \"{body.partner}\". Write it below, without a number");
        if (body.child != "" && texts.Find(body.child) is not { Id: >= 0 }) Fault(At(creature, "child"), $"there is no \"{body.child}\" with a number");
        // Together with the next check, this demands dontCountDie for exactly those who carry a
        // rider: the rider's end then counts for both.
        if (carries && !controller.dontCountDie) Fault(creature.At, "two ends would be counted for one enemy. Give the one below dontCountDie");
        if (!carries && controller.dontCountDie) Fault(At(creature, "dontCountDie"), "a stage would wait for this one for ever. Leave the word out");
        if (controller.bullet != "" && texts.Find(controller.bullet) is not { IsShot: true })
            Fault(At(creature, "bullet"), $"there is no shot \"{controller.bullet}\"");
        foreach (var skill in controller.listObjSkill)
            if (!stage.Templates.Has(skill)) Fault(At(creature, "listObjSkill"), $"there is no \"{skill}\"");
        // The rest compares with tables that go by number, so riders and partners are done.
        if (creature.Id < 0) return;
        var names = ObjectDataManager.Instance.listEnemiesName;
        // The number is the position in the list of names. The length is checked first, so that a
        // number beyond its end is reported instead of throwing.
        if (creature.Id >= names.Count || names[creature.Id] != creature.Name)
            Fault(creature.At, $"number {creature.Id} is \"{names.ElementAtOrDefault(creature.Id)}\" in the tables. Use the same number and name");
        else if (creature.Land > 0 && ObjectDataManager.Instance.LandOf(creature.Id) is var land && land != creature.Land - 1)
            Fault(creature.At, $"{creature.Name} lives in map {land + 1} by enemies/per_map.csv. Write it into that file, or change the table");
        if (carries && !ObjectDataManager.Instance.listBossCollection.Contains(creature.Id))
            Fault(creature.At, "two bodies need a fresh start for each fight. Add the number to tables/enemies/bosses.csv");
    }

    void CheckWords(Place at, string key)
    {
        // An empty key means that nothing is said. A text counts as present if a line begins with
        // the key and " = ", so a longer key with the same beginning doesn't pass for it.
        if (key != "" && !File.ReadLines(Path.Combine(stage.Options.Content, "languages", "English.txt")).Any(line => line.StartsWith(key + " = ")))
            Fault(at, $"there is no text \"{key}\" in languages/English.txt");
    }

    void CheckSounds(Creature creature)
    {
        var sounds = new EnemySoundController();
        // As with the controller, the defaults are filled with the creature's words, so inherited
        // sounds are checked too.
        creature.Fill(sounds);
        // Each list is paired with its word, so that a fault can point to the place where that
        // word was written.
        foreach (var (word, names) in new[] { ("s_swing", sounds.s_swing), ("s_shoot", sounds.s_shoot), ("s_gethurt", sounds.s_gethurt),
            ("s_damge", sounds.s_damge), ("s_land", sounds.s_land), ("s_footStep", sounds.s_footStep) })
            foreach (var name in names)
                if (!HasSound(name)) Fault(At(creature, word), $"there is no sound \"{name}\"");
    }

    /// <summary>
    /// A sound may be one recording or several numbered ones: for "bark", both "bark" and "bark_2"
    /// fit, as the last two characters are cut off if the name ends in a digit. The search by
    /// pattern also finds names such as "barking", which the comparison then rejects.
    /// </summary>
    bool HasSound(string name) => Directory.GetFiles(Path.Combine(stage.Options.Content, "sounds"), name + "*.ogg")
        .Any(f => Path.GetFileNameWithoutExtension(f) is var file && (file == name || char.IsAsciiDigit(file[^1]) && file[..^2] == name));

    void CheckShot(Creature shot)
    {
        // A shot has no figure, mind or attacks to check; what it needs is a drawing that exists.
        var look = new ShotBody();
        shot.Fill(look);
        if (!stage.Service<Art>().Has(look.drawing))
            Fault(At(shot, "drawing"), $"there is no drawing \"{look.drawing}\"");
    }
}
