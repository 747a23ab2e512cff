using System.Numerics;

namespace Krelo.Engine;

/// <summary>Computes the transforms of all bones from a pose. Feet reach for the ground by inverse kinematics, head and weapon keep their angle in the world,
/// hair and cloth are simulated.</summary>
sealed class Skeleton
{
    /// <summary>The state of a simulated cloth.</summary>
    struct ClothState { public Vector2 Joint; public float Parent, Angle, Speed; public bool Begun; }

    /// <summary>The longest time step of the cloth simulation, in seconds.</summary>
    const float Step = 1 / 60f;

    readonly Rig rig;
    readonly ClothState[] clothStates;
    readonly float[] worldAngles, legAngles;                        // the angle of each bone in the world; the angle that a leg adds to its lower bones
    readonly int hips, torso, skirt, weapon, armB, foreB, handB, weaponB;
    float clock;

    /// <summary>For each bone, transforms its drawing into the figure's canvas.</summary>
    public readonly Matrix3x2[] Bones;

    public Skeleton(Rig rig)
    {
        this.rig = rig;
        int count = rig.Bones.Length;
        Bones = new Matrix3x2[count];
        worldAngles = new float[count];
        legAngles = new float[count];
        clothStates = new ClothState[rig.Cloths.Length];
        hips = rig.Find("hips");
        torso = rig.Find("torso");
        skirt = rig.Find("skirt");
        weapon = rig.Find("weapon");
        armB = rig.Find("arm_b");
        foreB = rig.Find("fore_b");
        handB = rig.Find("hand_b");
        weaponB = rig.Find("weapon_b");
    }

    Vector2 Joint(int bone) => rig.Bones[bone].Joint;
    static Vector2 DirectionOf(float degrees) { var (s, c) = MathF.SinCos(degrees * Angles.ToRadians); return new(c, s); }
    static Vector2 Turn(Vector2 v, Vector2 ray) => new(v.X * ray.X - v.Y * ray.Y, v.X * ray.Y + v.Y * ray.X);
    static Matrix3x2 Spin(float degrees, Vector2 joint) => Matrix3x2.CreateRotation(degrees * Angles.ToRadians, joint);

    /// <summary>The current position of a point of a drawing, on the canvas. For bone -1 it is relative to the ground point.</summary>
    public Vector2 Place(int bone, Vector2 at) => bone < 0 ? rig.Ground + at : Vector2.Transform(at, Bones[bone]);

    /// <param name="shift">The root motion of the clip.</param>
    /// <param name="smoothVelocity">The velocity of the figure, which moves its cloth: in units per second, ahead and down.</param>
    /// <param name="extraSquash">How much flatter the figure is than its pose.</param>
    public void Solve(Pose pose, float seconds, Vector2 shift, Vector2 smoothVelocity, float extraSquash = 0)
    {
        clock += seconds;
        Array.Clear(legAngles);
        var start = Matrix3x2.CreateTranslation(pose.Get(Channels.X), pose.Get(Channels.Y));
        foreach (ref readonly var leg in rig.Legs.AsSpan())
            start.M32 -= HipDropFor(pose, leg, Vector2.Transform(Joint(leg.Thigh), Spin(pose.Get(Channel(hips)), Joint(hips)) * start));

        int cloth = 0, aim = 0;
        for (int i = 0; i < rig.Bones.Length; i++)
        {
            ref readonly var bone = ref rig.Bones[i];
            int c = Channel(i);
            var up = bone.Parent < 0 ? start : Bones[bone.Parent];
            float parent = bone.Parent < 0 ? 0 : worldAngles[bone.Parent], angle = pose.Get(c) + legAngles[i];
            var joint = Vector2.Transform(bone.Joint, up);
            for (; aim < rig.Aims.Length && rig.Aims[aim].Bone == i; aim++)
            {
                ref readonly var way = ref rig.Aims[aim];
                if (pose.Has(way.Channel))
                    angle += KeepAboveGround(pose.Get(way.Channel), way.Length, pose.Get(Channels.Air) > 0.5f ? 999 : rig.Ground.Y - joint.Y) - way.Along - parent;
            }
            foreach (ref readonly var leg in rig.Legs.AsSpan())
                if (leg.Thigh == i) angle += SolveLeg(pose, leg, joint, parent);
            if (cloth < rig.Cloths.Length && rig.Cloths[cloth].Bone == i)
            {
                angle += SimulateCloth(rig.Cloths[cloth], ref clothStates[cloth], joint + shift, smoothVelocity, parent, seconds);
                cloth++;
            }
            // An offset along the parent, then the rotation. Children don't inherit the scale, they only move along.
            float x = pose.Get(c + 1), y = pose.Get(c + 2);
            if (x != 0 || y != 0) joint += Turn(new(x, y), DirectionOf(parent));
            worldAngles[i] = parent + angle;
            Vector2 ray = DirectionOf(worldAngles[i]), across = new Vector2(-ray.Y, ray.X) * pose.Get(c + 4, 1);
            ray *= pose.Get(c + 3, 1);
            joint -= ray * bone.Joint.X + across * bone.Joint.Y;
            Bones[i] = new(ray.X, ray.Y, across.X, across.Y, joint.X, joint.Y);
        }
        if (rig.Hem > 0 && skirt >= 0) FoldHem();
        if (pose.Get(Channels.Hold) > 0 && weapon >= 0) GripWithBothHands(pose.Get(Channels.Hold));
        if (rig.Legs.Length == 0 && rig.Soles.Length > 0) PlaceOnGround(pose.Get(Channels.Y));

        float squash = pose.Get(Channels.Squash) + extraSquash, turn = pose.Get(Channels.Turn);
        if (squash == 0 && turn == 0) return;
        var flat = Matrix3x2.CreateScale((1 + squash) * MathF.Cos(turn * Angles.ToRadians), 1 - squash, rig.Ground);
        foreach (ref var m in Bones.AsSpan()) m *= flat;
    }

    /// <summary>Brings the cloth to rest.</summary>
    public void ResetCloth() => Array.Clear(clothStates);

    static int Channel(int bone) => Channels.FirstBone + Channels.PerBone * bone;

    /// <summary>Puts the lowest sole on the ground, from where y counts. A flying figure is only kept from sinking in.</summary>
    void PlaceOnGround(float y)
    {
        float low = float.MinValue;
        foreach (var (bone, point) in rig.Soles) low = MathF.Max(low, point.X * Bones[bone].M12 + point.Y * Bones[bone].M22 + Bones[bone].M32);
        float up = rig.Ground.Y - low;
        if (rig.Flies) up = Math.Min(0, up); else up += y;
        foreach (ref var m in Bones.AsSpan()) m.M32 += up;
    }

    /// <summary>Folds a long hem up, so that it doesn't sink into the ground.</summary>
    void FoldHem()
    {
        var joint = Joint(skirt);
        float top = Vector2.Transform(joint, Bones[skirt]).Y, low = Vector2.Transform(new(joint.X, rig.Hem), Bones[skirt]).Y;
        if (low > rig.Ground.Y - 3) Bones[skirt] = Matrix3x2.CreateScale(1, (rig.Ground.Y - 3 - top) / (low - top), joint) * Bones[skirt];
    }

    /// <summary>Where the ankle has to be. The foot rolls over its toes when the heel is lifted, and over the heel when the toes are lifted.</summary>
    Vector2 Ankle(Pose pose, in Rig.Leg leg)
    {
        float pitch = pose.Get(leg.Step + 2), sole = rig.Ground.Y - Joint(leg.Foot).Y, pivot = pitch > 0 ? 30 : -12;
        return Turn(new(-pivot, -sole), DirectionOf(pitch)) + rig.Ground + new Vector2(pose.Get(leg.Step) + pivot, -pose.Get(leg.Step + 1));
    }

    /// <summary>How far the hips have to come down so that this foot can reach its position.</summary>
    float HipDropFor(Pose pose, in Rig.Leg leg, Vector2 thigh)
    {
        var way = Ankle(pose, leg) - thigh;
        return Math.Min(0, MathF.Sqrt(MathF.Max(0, leg.Length * leg.Length - way.X * way.X)) - way.Y);
    }

    float SolveLeg(Pose pose, in Rig.Leg leg, Vector2 hip, float parent)
    {
        var (thigh, shin) = SolveTwoBones(hip, Ankle(pose, leg), Joint(leg.Shin) - Joint(leg.Thigh), Joint(leg.Foot) - Joint(leg.Shin), -1);
        legAngles[leg.Shin] = Angles.Normalize(shin - thigh);
        legAngles[leg.Foot] = Angles.Normalize(pose.Get(leg.Step + 2) - shin);
        return Angles.Normalize(thigh - parent);
    }

    /// <summary>Two-bone inverse kinematics: the rotations of the bones a and b that bring the end of b to a point. The side decides in which direction the
    /// joint bends.</summary>
    static (float, float) SolveTwoBones(Vector2 from, Vector2 to, Vector2 a, Vector2 b, int side)
    {
        float la = a.Length(), lb = b.Length(), way = Math.Clamp(Vector2.Distance(from, to), MathF.Abs(la - lb) + 1, la + lb - 0.1f);
        float first = Angles.Of(to - from) + side * MathF.Acos(Math.Clamp((la * la + way * way - lb * lb) / (2 * la * way), -1, 1)) / Angles.ToRadians;
        return (first - Angles.Of(a), Angles.Of(to - from - DirectionOf(first) * la) - Angles.Of(b));
    }

    /// <summary>Moves the far hand to the weapon, for a grip with both hands.</summary>
    void GripWithBothHands(float amount)
    {
        var (upper, lower) = SolveTwoBones(Place(torso, Joint(armB)), Place(weapon, rig.Grip), Joint(foreB) - Joint(armB), Joint(weaponB) - Joint(foreB), 1);
        float arm = worldAngles[armB] + Angles.Normalize(upper - worldAngles[armB]) * amount, fore = worldAngles[foreB] + Angles.Normalize(lower - worldAngles[foreB]) * amount;
        Bones[armB] = Spin(arm - worldAngles[torso], Joint(armB)) * Bones[torso];
        Bones[foreB] = Spin(fore - arm, Joint(foreB)) * Bones[armB];
        Bones[handB] = Bones[weaponB] = Bones[foreB];
    }

    /// <summary>The angle of a blade, corrected so that it lies on the ground instead of sinking in.</summary>
    static float KeepAboveGround(float aim, float length, float height)
    {
        if (length * MathF.Sin(aim * Angles.ToRadians) <= height) return aim;
        float flat = MathF.Asin(Math.Clamp(height / length, -1, 1)) / Angles.ToRadians;
        return aim + Angles.Normalize((MathF.Cos(aim * Angles.ToRadians) > 0 ? flat : 180 - flat) - aim);
    }

    /// <summary>Simulates cloth or hair as a damped spring: the free end lags behind when its joint moves, hangs down by its weight, and flutters.</summary>
    float SimulateCloth(in Rig.Cloth cloth, ref ClothState clothState, Vector2 joint, Vector2 smoothVelocity, float parent, float seconds)
    {
        bool leap = !clothState.Begun || seconds <= 0 || Vector2.DistanceSquared(joint, clothState.Joint) > 200 * 200;
        var drift = leap ? default : (joint - clothState.Joint) / seconds + smoothVelocity;
        if (!leap) clothState.Angle -= Angles.Normalize(parent - clothState.Parent) * 0.8f * (1 - cloth.Hang);
        clothState.Joint = joint;
        clothState.Parent = parent;
        clothState.Begun = true;

        var tail = Turn(cloth.Tail, DirectionOf(parent * (1 - cloth.Hang) + clothState.Angle));
        float goal = -cloth.Drag * (tail.X * drift.Y - tail.Y * drift.X) + cloth.Flutter * MathF.Sin(clock * 7) * (1 + drift.Length() / 300);
        float pull = 1 / cloth.Lag;
        for (float left = seconds; left > 1e-6f; left -= Step)
        {
            float step = MathF.Min(left, Step);
            clothState.Speed += ((Math.Clamp(goal, -cloth.Max, cloth.Max) - clothState.Angle) * pull * pull - clothState.Speed * 2 * cloth.Stiff * pull) * step;
            clothState.Angle = Math.Clamp(clothState.Angle + clothState.Speed * step, -cloth.Max * 1.3f, cloth.Max * 1.3f);
        }
        return clothState.Angle - cloth.Hang * Angles.Normalize(parent);
    }
}
