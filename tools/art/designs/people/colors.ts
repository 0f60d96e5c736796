import { type CharacterDesign, PART_SLOTS } from "@halvane/shared/content/designs/people/character-design";
import { PART_VARIANTS } from "@halvane/shared/content/designs/people/part-variants";
import { adjust, type ColorValue } from "@halvane/shared/pixels/colors";
import type { DesignColors, OwnRamp } from "../colors";

/** Brightens the iris, which only has three pixels. */
const SMALL_EYES = 44;

/** The colors of all parts: the design's, or the part's default. */
export function characterColors(
  { parts, colors, outline }: CharacterDesign,
  eyeLight = SMALL_EYES,
): DesignColors {
  const materials = PART_SLOTS.map((slot): [OwnRamp, ColorValue] => {
    const variant = PART_VARIANTS.find((one) => one.slot === slot && one.id === parts[slot]);
    const color = colors[slot] ?? variant?.defaultColor ?? outline;
    return [`own-${slot}`, slot === "eyes" ? adjust(color, eyeLight) : color];
  });
  return { materials: Object.fromEntries(materials), outline };
}
