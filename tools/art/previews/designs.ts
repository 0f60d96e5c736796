import {
  CREATURE_BODIES,
  type CreatureBody,
  type CreatureDesign,
  CreatureDesignSchema,
} from "@halvane/shared/content/designs/creatures/creature-design";
import {
  type CharacterDesign,
  defaultCharacterDesign,
  type PartSlot,
} from "@halvane/shared/content/designs/people/character-design";
import {
  characterSheetLayout,
  GENERATED_CHARACTER_ACTIONS,
} from "@halvane/shared/content/designs/people/generated-sheet";
import {
  HUMANOID_FRAME_HEIGHT,
  HUMANOID_FRAME_WIDTH,
} from "@halvane/shared/content/starter/pictures/starter-sizes";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { colorDrawing, type DesignColors } from "../designs/colors";
import { creatureColors, drawCreature } from "../designs/creatures/draw-creature";
import { characterColors } from "../designs/people/colors";
import { drawCharacter } from "../designs/people/draw-character";
import { GRASS } from "../drawing/contact-sheet";
import { cropPicture, enlargePicture, filledPicture, pastePicture } from "../drawing/picture";
import { writePreview } from "../drawing/shipped-picture";
import { HEADINGS } from "../figures/heading";
import { type DrawFrame, drawSheet } from "../figures/sheets";
import { readPicture } from "../terrain/map-picture";

/**
 * `npx tsx tools/art/previews/designs.ts` draws twelve designed people beside the heroes, and every kind of creature,
 * at 1× and 3×. A word after it names the action to show instead of standing.
 */
type Parts = Partial<Record<PartSlot, string>>;

const person = (parts: Parts, colors: Parts): CharacterDesign => {
  const design = defaultCharacterDesign();
  return { ...design, parts: { ...design.parts, ...parts }, colors };
};

const PEOPLE: readonly CharacterDesign[] = [
  person(
    { body: "broad", top: "apron", face: "beard", hair: "balding" },
    { top: "#8a5a3a", hair: "#8c3c24", face: "#8c3c24", body: "#e8b088" },
  ),
  person(
    { body: "slim", top: "robe", hair: "long" },
    { top: "#7a3f9a", hair: "#e0b050", body: "#f2c6a0", eyes: "#3f8a5a" },
  ),
  person(
    {
      top: "armor",
      hair: "cropped",
      face: "scar",
      bottom: "greaves",
      shoes: "tallboots",
      accessory: "cloak",
    },
    { accessory: "#2f5a9a", body: "#c88a62" },
  ),
  person(
    { top: "hardsuit", hair: "cropped", accessory: "visor", shoes: "magboots" },
    { top: "#d87a3a", body: "#8a5a3c" },
  ),
  person(
    { top: "labcoat", hair: "bob", accessory: "glasses", bottom: "longskirt", shoes: "shoes" },
    { hair: "#2c2430", bottom: "#a03a4a", body: "#f4cba8" },
  ),
  person({ top: "jumpsuit", hair: "mohawk", accessory: "respirator" }, { top: "#c8a23a", hair: "#4fa04a" }),
  person(
    { top: "hoodie", hair: "curls", accessory: "headphones", bottom: "jeans", shoes: "sneakers" },
    { top: "#c8485a", body: "#7a4a34", hair: "#241a20" },
  ),
  person(
    { top: "blazer", hair: "topknot", shoes: "shoes", eyes: "narrow" },
    { top: "#3a4a8a", hair: "#5a3420", body: "#f0c49c" },
  ),
  person(
    { top: "tee", accessory: "cap", bottom: "shorts", shoes: "sneakers", face: "stubble" },
    { top: "#4aa0a0", accessory: "#c03a3a", bottom: "#c8b080" },
  ),
  person(
    { top: "wraps", hair: "braid", accessory: "scarf", bottom: "legwraps", eyes: "weary" },
    { accessory: "#b8342c", hair: "#d89a4a" },
  ),
  person(
    { body: "broad", top: "plating", hair: "mohawk", face: "moustache", bottom: "utility" },
    { hair: "#c83a2c", face: "#c83a2c" },
  ),
  person(
    { top: "coat", accessory: "hat", bottom: "breeches", shoes: "tallboots" },
    { top: "#7a3a3a", accessory: "#4a3c48", body: "#e0aa80" },
  ),
];

const CREATURES: Readonly<Record<CreatureBody, Partial<CreatureDesign>>> = {
  blob: { color: "#4fb07a", surface: "gel" },
  quadruped: { color: "#8a6a5a", surface: "fur", feature: "spines", accent: "#f0d8a8" },
  flyer: { color: "#6a5aa8", accent: "#e8a0b8" },
  crawler: { color: "#b0503a", surface: "chitin", feature: "mandibles", accent: "#f0c040" },
  serpent: { color: "#5a9a4a", feature: "horns" },
  hulk: { color: "#7a8a9a", feature: "cracks", accent: "#f08a3a" },
  swarm: { color: "#c8503a", feature: "eyes", accent: "#ffe08a" },
  floater: { color: "#c86a9a", feature: "single-eye" },
};

const actionName = process.argv[2];
const action = GENERATED_CHARACTER_ACTIONS.find(({ id }) => id === actionName);
const CELL = { width: HUMANOID_FRAME_WIDTH, height: HUMANOID_FRAME_HEIGHT + 4 };

/** All directions of a standing figure, or all frames of an action as seen from the front, side and behind. */
function rowOf(draw: DrawFrame, colors: DesignColors): ImageBuffer {
  const headings = action ? ([1, 2, 0, 4] as const) : HEADINGS;
  const frames = action?.frames ?? 1;
  const shown = { [action?.id ?? "idle"]: frames };
  const sheet = colorDrawing(drawSheet(draw, shown, characterSheetLayout(), headings), colors);
  const row = filledPicture(headings.length * frames * CELL.width, CELL.height, GRASS);
  headings.forEach((_, index) => {
    const strip = cropPicture(
      sheet,
      0,
      index * HUMANOID_FRAME_HEIGHT,
      frames * CELL.width,
      HUMANOID_FRAME_HEIGHT,
    );
    pastePicture(row, strip, index * frames * CELL.width, 2);
  });
  return row;
}

/** The shipped hero, cut to the same cells, with the feet on the same line. */
function heroRow(key: string): ImageBuffer {
  const shipped = readPicture(`sprite-${key}-idle`);
  const row = filledPicture(HEADINGS.length * CELL.width, CELL.height + 6, GRASS);
  for (const heading of HEADINGS) {
    const hero = cropPicture(shipped, 8, heading * 64, CELL.width, 64);
    pastePicture(row, hero, heading * CELL.width, -2);
  }
  return row;
}

function show(name: string, rows: readonly ImageBuffer[]): void {
  const half = Math.ceil(rows.length / 2);
  const width = Math.max(...rows.map((row) => row.width));
  const columns = action ? [rows] : [rows.slice(0, half), rows.slice(half)];
  const height = Math.max(...columns.map((column) => column.reduce((sum, row) => sum + row.height, 0)));
  const sheet = filledPicture(width * columns.length, height, GRASS);
  columns.forEach((column, index) => {
    let top = 0;
    for (const row of column) {
      pastePicture(sheet, row, index * width, top);
      top += row.height;
    }
  });
  writePreview(`${name}-${action?.id ?? "idle"}-1x`, sheet);
  console.log(writePreview(`${name}-${action?.id ?? "idle"}-3x`, enlargePicture(sheet, 3)));
}

const people = PEOPLE.map((design) => rowOf(drawCharacter(design), characterColors(design)));
show("designed-people", action ? people : [...people, ...["tobble", "lyra", "mateo", "rosa"].map(heroRow)]);
show(
  "designed-creatures",
  CREATURE_BODIES.map((body) => {
    const design = CreatureDesignSchema.parse({ body, ...CREATURES[body] });
    return rowOf(drawCreature(design), creatureColors(design));
  }),
);
