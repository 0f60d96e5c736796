import { type CharacterDesign, PART_SLOTS } from "@halvane/shared/content/designs/people/character-design";
import { PART_VARIANTS } from "@halvane/shared/content/designs/people/part-variants";
import { adjust, type ColorValue } from "@halvane/shared/pixels/colors";
import type { ImageBuffer } from "@halvane/shared/pixels/image-buffer";
import { drawPerson } from "../../figures/person";
import type { DrawFrame } from "../../figures/sheets";
import { colorDrawing, type DesignColors, type OwnRamp } from "../colors";
import { drawGeneratedSheet } from "../sheet";
import { PEOPLE_ACTIONS } from "./actions";
import { lookOf } from "./design-look";

/** Each part in the design's colour, or in its own. */
export function characterColors({ parts, colors, outline }: CharacterDesign): DesignColors {
  const materials = PART_SLOTS.map((slot): [OwnRamp, ColorValue] => {
    const variant = PART_VARIANTS.find((one) => one.slot === slot && one.id === parts[slot]);
    const color = colors[slot] ?? variant?.defaultColor ?? outline;
    // An iris of three pixels must shine to be seen at all.
    return [`own-${slot}`, slot === "eyes" ? adjust(color, 44) : color];
  });
  return { materials: Object.fromEntries(materials), outline };
}

/** Draws a design's frames in marks, which `characterColors` exchanges for its colours. */
export function drawCharacter(design: CharacterDesign): DrawFrame {
  const look = lookOf(design);
  return (action, frame, count, heading, view) =>
    drawPerson(look, action, frame, count, heading, view, PEOPLE_ACTIONS);
}

/** The finished sheet of a design. */
export const characterSheet = (design: CharacterDesign): ImageBuffer =>
  colorDrawing(drawGeneratedSheet(drawCharacter(design)), characterColors(design));
