/*
 * Draws the game's data tables as pages: charms by rarity, other items, enemies by land and the
 * skill tree of each hero. Open prepares the stage and returns the data with an empty page; the
 * page methods fill it through Shelf, which makes a grid of items, and Write, which puts down a
 * text. Skills works out its own layout and joins the nodes with Branch shapes.
 */
using System.Numerics;
using Krelo.Core;
using Krelo.Data;
using Krelo.Engine;
using Krelo.Ui;

namespace Krelo.Gallery;

/// <summary>The game's tables as charts and lists, to be checked at a glance.</summary>
static class Tables
{
    /// <summary>
    /// The tables are read only when an exhibit's setup runs, so the ranges are fixed here:
    /// rarities and lands 0 to 5, heroes 0 to 4. A rarity's enum name, in lower case, ends the
    /// exhibit's name.
    /// </summary>
    public static IEnumerable<Exhibit> All =>
    [
        .. Enumerable.Range(0, 6).Select(rarity => new Exhibit($"data/charms-{(RarityType)rarity}".ToLowerInvariant(), () => Charms((RarityType)rarity))),
        new("data/things", Things),
        .. Enumerable.Range(0, 6).Select(land => new Exhibit($"data/enemies{land}", () => Enemies(land))),
        .. Enumerable.Range(0, 5).Select(hero => new Exhibit($"data/skills{hero}", () => Skills(hero))),
    ];

    static (ObjectDataManager Data, SceneObject Page) Open(string title)
    {
        var stage = Stage.Current;
        CoreParts.Register(stage);
        UiParts.Register(stage);
        // The templates are registered before the data manager is asked for below.
        DataTemplates.Register(stage.Templates);
        Renderer.Of(stage).Background = "#8fc3bd";
        var page = new SceneObject("page");
        page.Add<ScreenRoot>();
        page.Put<Title>("title", new(24, 12, 420, 52), t => t.Text = title);
        return (ObjectDataManager.Instance, page);
    }

    /// <summary>
    /// Without a colour the text is white with a dark outline, to be read on the page's background;
    /// with one it has no outline, as on the cards.
    /// </summary>
    static void Write(SceneObject page, string text, Box box, float size = 15, Align align = Align.Top, Colour? colour = null) =>
        page.Put<Label>("text", box, l =>
    {
        l.Style = new(size, Face.Body, colour ?? Pigment.White, colour == null ? "#2a5a60" : Colour.Clear, colour == null ? 2.2f : 0, align, Wrap: true,
            ShrinkToFit: true);
        l.Text = text;
    });

    /// <summary>
    /// Fills rows from the left across a width of 1226. With 8 columns and cells of 80, a column is
    /// 153.25 wide and a row 124 high, so item 9 starts at x 183.25, one row below top.
    /// </summary>
    static void Shelf(SceneObject page, IEnumerable<(string Picture, string Name, int Rarity)> items, float top, int columns, float cell)
    {
        int i = 0;
        foreach (var (picture, name, rarity) in items)
        {
            float x = 30 + i % columns * (1226f / columns), y = top + i / columns * (cell + 44);
            // Half of the column's spare width goes to the left of the cell, which centres it
            // above its name.
            page.Put<Cell>(name, new(x + (1226f / columns - cell) / 2, y, cell, cell), c => { c.Rarity = rarity; c.Picture = picture; });
            Write(page, name, new(x, y + cell + 8, 1226f / columns - 6, 34), 14);
            i++;
        }
    }

    static void Charms(RarityType rarity)
    {
        var (data, page) = Open("Charms");
        var charms = data.accessoriesData._accessoriesData.Where(c => c.rarity == rarity);
        Shelf(page, charms.Select(c => (c.spriteName, c.NameLocalize, (int)c.rarity)), 88, 8, 80);
    }

    static void Things()
    {
        var (data, page) = Open("Materials and the rest");
        var all = data.accessoriesData;
        // The cast to BaseItem gives the sequence a common type, so that the other lists can be
        // joined to it.
        var things = all._materialsData.Cast<BaseItem>().Concat(all._cardsData).Concat(all._crystalsData).Concat(all._keyItemData)
            .Concat(all._fragmentRarityData).Concat(all._chestItemData).Concat(all._rarityItemData);
        // Rarity is passed as 0 for all of these, whatever the table they come from.
        Shelf(page, things.Select(t => (t.spriteName, t.NameLocalize, 0)), 84, 13, 56);
    }

    static void Enemies(int land)
    {
        var (data, page) = Open(Localize.GetLocalizedString("map_name_" + land));
        var enemies = data.listEnemyCollection[land].enemyIds;
        for (int i = 0; i < enemies.Count; i++)
        {
            int id = enemies[i];
            // Four cards to a row, 12 apart: enemy 5 of the list stands at (338, 396).
            float x = 30 + i % 4 * 308, y = 84 + i / 4 * 312;
            page.Put<Panel>("card", new(x, y, 296, 300));
            // The figure's file name is derived from the enemy's name: "Old Goat's Kid" would give
            // "old-goats-kid".
            string name = data.listEnemiesName[id], file = name.ToLowerInvariant().Replace(' ', '-').Replace("'", "");
            Write(page, $"{id}  {name}", new(x + 20, y + 18, 256, 24), 19, colour: Pigment.Madder);
            // An enemy without a figure of that name still gets its card and numbers.
            if (Stage.Current.Service<Figures>().Find(file) is { } kind)
            {
                // Shrinks the figure to fit 250 by 170 and never enlarges it: a scaled canvas of
                // 500 by 170 gives 0.5.
                float size = MathF.Min(1, MathF.Min(250 / (kind.Canvas.X * kind.Scale), 170 / (kind.Canvas.Y * kind.Scale)));
                new SceneObject(file, page) { Position = new(x + 148, y + 222) }.Add<Figure>(f => { f.Name = file; f.Size = size; });
            }
            // The numbers are those of the first level of the first state. An id without an entry
            // in this table throws.
            var first = data.dataEnemyPVE.First(e => e.id == id).dataLevel.dataState[0].dataLevel[0];
            Write(page, $"Health {first.HpMax:0}   Attack {first.Attack:0}   Defence {first.Def:0}", new(x + 16, y + 234, 264, 20), 15, colour: Pigment.Ink);
            Write(page, $"Speed {first.Speed:0.0}   Score {data.listEnemiesScore[id]}", new(x + 16, y + 256, 264, 20), 15, colour: Pigment.Ink);
        }
    }

    /// <summary>The skill tree from left to right. Each node is one column behind those that lead to it.</summary>
    static void Skills(int hero)
    {
        var (data, page) = Open("Skills");
        // The hero's name can be read only once Open has returned the data, so it replaces the
        // first title here.
        page.Find("title")!.Get<Title>()!.Text = data.heroCollection.GetHero(hero).Name;
        var nodes = data.GetSkillsConnection(hero).listSkills;
        var depth = new int[nodes.Count];
        // A node's depth is the longest way to it: with 0 to 1, 0 to 2 and 1 to 2, node 2 gets
        // depth 2. One pass is enough only if nodes stand in the list before those they lead to.
        for (int i = 0; i < nodes.Count; i++)
            foreach (int next in nodes[i].connectSkillIndex) depth[next] = Math.Max(depth[next], depth[i] + 1);
        var at = new Vector2[nodes.Count];
        for (int step = 0; step <= depth.Max(); step++)
        {
            var row = Enumerable.Range(0, nodes.Count).Where(i => depth[i] == step).ToArray();
            // Columns spread from x 76 to 1206, and each is centred on y 390: three nodes stand at
            // 240, 390 and 540.
            for (int k = 0; k < row.Length; k++) at[row[k]] = new(76 + step * 1130f / depth.Max(), 390 + (k - (row.Length - 1) / 2f) * 150);
        }
        // Lines need both ends, so they wait until all places are known.
        var lines = new SceneObject("lines", page);
        for (int i = 0; i < nodes.Count; i++)
            foreach (int next in nodes[i].connectSkillIndex) lines.Add(new Branch { From = at[i], To = at[next] });
        for (int i = 0; i < nodes.Count; i++)
        {
            var skill = data.skillCollection.GetSkill(nodes[i].typeName);
            float size = skill.Type == SkillType.Active ? 84 : 64;
            page.Put<Picture>("node", new(at[i].X - size / 2, at[i].Y - size / 2, size, size), p => p.Sprite = Atlas.Get(skill.SpriteName));
            Write(page, skill.Name, new(at[i].X - 62, at[i].Y + size / 2 + 4, 124, 36), 14);
        }
    }

    /// <summary>The line between two skills.</summary>
    sealed class Branch : VisibleComponent
    {
        public required Vector2 From, To;

        public override void Draw(Painter painter, in Matrix3x2 transform)
        {
            var way = To - From;
            // The way turned by a quarter and cut to length 3. The line is 6 wide at From and 2.4
            // at To, so it tapers towards the skill it leads to. The ends must differ, as a zero
            // vector has no direction.
            var side = Vector2.Normalize(new(-way.Y, way.X)) * 3;
            painter.FillShape([From + side, To + side * 0.4f, To - side * 0.4f, From - side], transform, Pigment.Ink);
        }
    }
}
