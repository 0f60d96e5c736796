import { CREATURE_DESIGN_VERSION, type CreatureDesign } from "../../designs/creatures/creature-design";
import { defaultCharacterDesign, PART_SLOTS, type PartSlot } from "../../designs/people/character-design";
import { type GenrePackCharacter, type GenrePackCreature, packCharacter, packCreature } from "../pack-record";

/** A part with its default color or the given one. An empty string leaves the slot empty. */
type PartChoice = string | [part: string, color: string];

/** Creates a person. Slots without a value get the default person's parts. */
export function character(
  id: string,
  name: string,
  tags: string[],
  { outline, ...parts }: Partial<Record<PartSlot, PartChoice>> & { outline?: string },
): GenrePackCharacter {
  const design = defaultCharacterDesign();
  if (outline) design.outline = outline;
  for (const slot of PART_SLOTS) {
    const given = parts[slot];
    if (given === undefined) continue;
    const [part, color] = typeof given === "string" ? [given] : given;
    design.parts[slot] = part;
    if (color) design.colors[slot] = color;
  }
  return packCharacter(id, name, design, tags);
}

export const creature = (
  id: string,
  name: string,
  tags: string[],
  design: Omit<CreatureDesign, "version" | "outline">,
): GenrePackCreature =>
  packCreature(id, name, { version: CREATURE_DESIGN_VERSION, outline: "#141119", ...design }, [
    "creature",
    ...tags,
  ]);
