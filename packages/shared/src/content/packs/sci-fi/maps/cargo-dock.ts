/*
 * Describes the cargo dock, an interior whose one hatch leads back to the concourse. The drawing
 * places the tiles, and the legend says what each character stands for, starting from DOCK and
 * adding the people, crates and sign of this map. The spread comes first, so a letter defined
 * below it wins over the shared one.
 */
import type { GenreMapSpec } from "../../world-specs";
import { drawing } from "../../writing/drawing";
import { packThings } from "../../writing/pack-things";
import { track } from "../audio";
import { cell, DOCK } from "../legends";
import { cargo, LAMP, supply } from "../things";

const { objectSheet, person, thing } = packThings("sci-fi");

/**
 * Counting columns and rows from zero, the hatch C is at 10, 17. The concourse sends visitors to
 * 10, 16, the floor tile just above it, so moving C means changing that target too. Its cell is a
 * copy of the floor with a door added, which leaves the shared DOCK entry untouched. Cargo and
 * supply are given a text and no amount, so the 22 and 14 credits are only words here; the cargo
 * and supply texts in the room drawings name the same sums.
 */
export const DOCK_MAP: GenreMapSpec = {
  id: "map-sci-fi-cargo-dock",
  name: "The Cargo Dock",
  template: "interior",
  tilesetId: "tileset-sci-fi-dock",
  backgroundColor: "#0f1319",
  tags: ["sci-fi", "dock", "cargo"],
  music: track("station"),
  battleMusic: track("alert"),
  ambience: track("hum"),
  layout: drawing(`
    %%%%%%%%%%%%%%%%%%%%%%
    ####################%%
    #N................N#%%
    #..aa........kk....#%%
    #..aa........kk....#%%
    #..................#%%
    #....S........G....#%%
    #..................#%%
    #..................#%%
    #!!!!!!!!!!!!!!!!!!#%%
    #..................#%%
    #..D............H..#%%
    #..................#%%
    #..mmmmm...R.......#%%
    #..................#%%
    #..................#%%
    #........#..#......#%%
    #........#C.#......#%%
    ####################%%
    %%%%%%%%%%%%%%%%%%%%%%
    `),
  legend: {
    ...DOCK,
    N: cell("apron", LAMP),
    S: cell(
      "apron",
      cargo(
        "Ordered from home for a boy's birthday: one kite, and 22 credits change. The boy is chief engineer now.",
      ),
    ),
    R: cell(
      "apron",
      supply("The sweepstake on when the next ship comes in: 14 credits. Nobody has this year."),
    ),
    G: cell(
      "apron",
      thing("dock-sign", "Bay Sign", "readable", "bay-sign", {
        text: "BAY TWO. Clip on before the outer door opens. The dark does not return tools.",
      }),
    ),
    C: {
      ...DOCK["."],
      door: {
        id: "dock-concourse-hatch",
        name: "Hatch to the Concourse",
        spriteAssetId: objectSheet("blast-door"),
        to: { mapId: "map-sci-fi-concourse", x: 29, y: 23 },
        reach: 1.7,
      },
    },
    D: cell(
      "apron",
      person(
        "dock-dockhand",
        "Tov",
        "dockhand",
        "Next ship's due in eleven years. I've swept. Take what you like from the crates: by the time anybody " +
          "complains, we'll both have retired.",
      ),
    ),
    H: cell(
      "apron",
      person(
        "dock-courier",
        "Sanne",
        "courier",
        "The post comes in on the dock's dish. One for Lindqvist today, from his mother. She says yes, he should " +
          "take the job. I don't know where to put it.",
      ),
    ),
  },
};
