/*
 * Puts quads into a QuadBatcher and checks the number of the pile that each one gets. Piles are
 * drawn from 0 upwards, so a quad may join a pile of its page only if nothing above that pile
 * overlaps it. Coordinates are shares of the screen, from 0 to 1.
 */
namespace Krelo.Engine.Tests.Painting;

/// <summary>Quads of one page are drawn in one call, but never over something that should cover them.</summary>
public class QuadBatcherTests
{
    const string Paper = "paper", Letters = "letters";

    readonly QuadBatcher batcher = new();

    int Put(string page, float left, float top, float right, float bottom, bool solid = false) => batcher.Put(page, solid, new(left, top), new(right, bottom));

    [Fact]
    public void Rows_of_a_list_share_their_piles()
    {
        for (int row = 0; row < 5; row++)
        {
            Assert.Equal(0, Put(Paper, 0.1f, row * 0.2f, 0.9f, row * 0.2f + 0.15f));
            Assert.Equal(1, Put(Letters, 0.2f, row * 0.2f + 0.05f, 0.8f, row * 0.2f + 0.1f));
        }
        Assert.Equal(2, batcher.Count);
    }

    [Fact]
    public void Quad_that_covers_letters_goes_to_a_higher_pile()
    {
        Put(Paper, 0, 0, 0.5f, 0.5f);
        Put(Letters, 0.1f, 0.1f, 0.4f, 0.2f);
        // Overlaps the letters in pile 1, so it can't join the paper in pile 0, which is drawn
        // before them.
        Assert.Equal(2, Put(Paper, 0.3f, 0.15f, 0.6f, 0.6f));
        Assert.Equal(1, Put(Letters, 0.7f, 0.7f, 0.8f, 0.8f));
        // Lies on the second paper, in pile 2, while the letters before it touched nothing and
        // could go back to pile 1.
        Assert.Equal(3, Put(Letters, 0.5f, 0.5f, 0.55f, 0.55f));
    }

    [Fact]
    public void Opaque_quads_have_piles_of_their_own()
    {
        Put(Paper, 0, 0, 1, 1, solid: true);
        Assert.Equal(1, Put(Paper, 0, 0, 0.1f, 0.1f));
        Assert.Equal(0, Put(Paper, 0.5f, 0.5f, 0.6f, 0.6f, solid: true));
    }

    [Fact]
    public void Quads_beyond_the_screen_cover_its_edge()
    {
        Put(Paper, -3, -3, 4, 4);
        Put(Letters, 0.99f, 0.5f, 2, 0.6f);
        // Both quads reach past the edge and overlap in its last hundredth.
        Assert.Equal(2, Put(Paper, 0.995f, 0.55f, 3, 3));
    }

    [Fact]
    public void New_frame_begins_without_piles()
    {
        Put(Paper, 0, 0, 1, 1);
        Put(Letters, 0, 0, 1, 1);
        batcher.Clear();
        Put(Letters, 0, 0, 0.1f, 0.1f);
        Assert.Equal(1, Put(Paper, 0, 0, 0.1f, 0.1f));
        Assert.Equal(0, Put(Letters, 0.5f, 0.5f, 1, 1));
    }
}
