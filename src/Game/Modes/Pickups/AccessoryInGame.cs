/*
 * Carries a dropped item from its throw to its return to the pool. ThrowAccessory stores the
 * contents, picks the picture, throws the body and starts the lifetime; the physics step of the
 * base class then reports the landing, which unlocks the item and starts its bobbing. A hero's
 * touch and the end of the lifetime both lead to WaitDestroyGameObject, which fades the item out
 * and despawns it.
 */
using System.Collections;
using Krelo.Combat;
using Krelo.Data;
using Krelo.Engine;

namespace Krelo.Modes;

/// <summary>An item on the ground, such as a material or a recipe, that the hero can pick up.</summary>
public sealed class AccessoryInGame : Pickup
{
    const float Side = 62, AppearSeconds = 0.3f, FadeSeconds = 0.8f, Height = 0.4f, BobHeight = 0.2f, BobTime = 1.5f;

    /// <summary>Light effects of recipes, by the rarity of the accessory that they make.</summary>
    static readonly string[] lightEffects = ["aura", "aura_malachite", "aura_indigo", "aura_plum", "aura_gold", "aura_gold"];

    EffectPlay light;
    Action? onTaken;

    public int timeDestroy = Lifetime;
    public int quantity, id;
    public TypeResources type;
    public bool isGround;

    protected override void OnEnable()
    {
        base.OnEnable();
        // Pooled objects are reused: if this stayed true, OnGround would return early and never
        // lift the lock that the base class has just set.
        isGround = false;
    }

    protected override void OnDisable() => light.Stop();

    /// <param name="onTaken">Called when the match credits it.</param>
    public void ThrowAccessory(TypeResources type, int id, int quantity, Action? onTaken = null)
    {
        this.type = type;
        this.id = id;
        this.quantity = quantity;
        this.onTaken = onTaken;
        ShowItem();
        Look.Alpha = 0;
        Tween.Fade(Look, 1, AppearSeconds);
        Throw(new(20 * RandNumber.Random(-5, 5), RandNumber.Random(150, 200)));
        SetLifetime(timeDestroy, WaitDestroyGameObject);
    }

    void ShowItem()
    {
        Look.Sprite = PictureOf();
        var size = Look.Sprite.Size;
        // Fits the longer side to Side: a picture of 124 by 62 gets scale 0.5.
        Look.Object.Scale = new(Side / MathF.Max(size.X, size.Y));
    }

    Sprite PictureOf()
    {
        var art = Stage.Service<Art>();
        if (type == TypeResources.Resources) return art.Get(id == (int)TypeResourcesValue.Soul ? "props/cinnabar" : "props/coin_0");
        // Missing data, an empty name and a missing icon all end at the generic drawing for the
        // type.
        var name = AccessoriesHelper.GetItemData(type, id)?.spriteName;
        return (name is { Length: > 0 } ? ObjectDataManager.Instance.GetIconAccessory(name) : null)
            ?? art.Get(type == TypeResources.Recipes ? "props/pattern" : "props/material");
    }

    protected override void OnGround()
    {
        if (isGround) return;
        isGround = true;
        isTake = false;
        // A kinematic body is skipped by the physics step, which would otherwise pull against the
        // bobbing.
        Halt();
        if (type == TypeResources.Recipes)
            light = Effects.Show(lightEffects[Math.Clamp((int)AccessoriesHelper.GetAccessoryData(AccessoriesHelper.GetRecipesData(id).idAccessory).rarity, 0,
                lightEffects.Length - 1)],
                default, size: 0.5f, on: Object);
        Run(AccessoryIdle());
    }

    IEnumerator AccessoryIdle()
    {
        for (float t = 0; ; t += Time.Delta)
        {
            // Runs from 0 to 2 in 3 seconds and is mirrored above 1: at 0.75 s and at 2.25 s the
            // item is equally high, 0.5 above the ground.
            float up = t / BobTime % 2;
            Object.Y = Ground + Height + BobHeight * (up < 1 ? up : 2 - up);
            yield return null;
        }
    }

    protected override void OnTouched(BaseCharacterController taker)
    {
        if (taker is not PlayerController hero) return;
        isTake = true;
        CollectOnce(hero);
        // Must precede WaitDestroyGameObject, which shows the puff of an expired item unless this
        // mark is set.
        MarkTaken();
        ShowAmount(quantity);
        WaitDestroyGameObject();
    }

    protected override void Collect(PlayerController hero) => Match?.AddAccessory(type, id, quantity, onTaken);

    public void WaitDestroyGameObject()
    {
        StopSequences();
        // Keeps the item from being picked up during the fade.
        isTake = true;
        light.Stop();
        ShowPuffUnlessTaken();
        Tween.Fade(Look, 0, FadeSeconds);
        this.StartDelayMethod(FadeSeconds, DestroyAccessory);
    }

    public void DestroyAccessory()
    {
        Tween.Stop(Object);
        Despawn();
    }
}
