/*
 * Checks that no two variants of the same part slot are drawn alike. Each variant is put on an
 * otherwise default design, drawn in one idle frame, colored and turned into a string of its
 * pixels. That string is then compared with those of its own slot.
 */
import { defaultCharacterDesign } from "@halvane/shared/content/designs/people/character-design";
import { PART_VARIANTS } from "@halvane/shared/content/designs/people/part-variants";
import {
  HUMANOID_FRAME_HEIGHT,
  HUMANOID_FRAME_WIDTH,
  HUMANOID_ORIGIN_X,
  HUMANOID_ORIGIN_Y,
} from "@halvane/shared/content/starter/pictures/starter-sizes";
import { describe, expect, it } from "vitest";
import { colorDrawing } from "./colors";
import { characterColors } from "./people/colors";
import { drawCharacter } from "./people/draw-character";

/**
 * Added on all four sides, and to the origin as well, so that shapes reaching past the normal
 * frame still count in the comparison.
 */
const RIM = 16;
const VIEW = {
  width: HUMANOID_FRAME_WIDTH + 2 * RIM,
  height: HUMANOID_FRAME_HEIGHT + 2 * RIM,
  originX: HUMANOID_ORIGIN_X + RIM,
  originY: HUMANOID_ORIGIN_Y + RIM,
};

describe("designed characters", () => {
  it("look different for every variant of a part", () => {
    const pictures = PART_VARIANTS.map(({ slot, id }) => {
      const design = defaultCharacterDesign();
      design.parts[slot] = id;
      const drawing = drawCharacter(design)("idle", 0, 4, 1, VIEW);
      // The same color for all parts, so that they can only differ in shape.
      const colors = { ...characterColors(design).materials, [`own-${slot}`]: "#8a5a3a" };
      const { data } = colorDrawing(drawing, { materials: colors, outline: design.outline });
      return { name: `${slot} ${id}`, slot, pixels: Buffer.from(data).toString("base64") };
    });
    for (const picture of pictures) {
      const alike = pictures.filter(({ slot, pixels }) => slot === picture.slot && pixels === picture.pixels);
      // A picture matches itself, so one name is expected. Comparing names makes a failure show
      // which variants look alike.
      expect(alike.map(({ name }) => name)).toEqual([picture.name]);
    }
  });
});
