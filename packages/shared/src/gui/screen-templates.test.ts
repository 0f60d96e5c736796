/*
 * Checks that menu layouts built from templates have the expected pixel boxes, valid schemas and
 * unique ids. Boxes are compared by widget name, and screens without a template are expected to
 * yield nothing.
 */
import { expect, it } from "vitest";
import { GuiLayoutSchema } from "../model/gui";
import { createGuiLayoutFromTemplate, guiTemplatesFor } from "./screen-templates";

const boxes = (screen: "pause" | "inventory", width: number, height: number) =>
  Object.fromEntries(
    createGuiLayoutFromTemplate(screen, { width, height })!.widgets.map((widget) => [
      widget.name,
      [widget.x, widget.y, widget.width, widget.height],
    ]),
  );

it("scales a template to the resolution and rounds half pixels up", () => {
  // 160 × 90 is a quarter of the design size, so the title's y of 18 becomes 4.5 and rounds to 5.
  expect(boxes("pause", 160, 90)).toMatchObject({ Title: [6, 5, 100, 6], "Party summary": [6, 82, 148, 5] });
  expect(boxes("inventory", 160, 90).HP).toEqual([108, 5, 30, 3]);
  expect(boxes("pause", 854, 480).Content).toEqual([32, 69, 790, 379]);
});

it("creates valid layouts with new ids for the eight menu screens only", () => {
  const layouts = guiTemplatesFor().map(({ screen }) =>
    createGuiLayoutFromTemplate(screen, { width: 640, height: 360 }),
  );
  expect(layouts).toHaveLength(8);
  const ids = layouts.flatMap((layout) => {
    const { id, widgets } = GuiLayoutSchema.parse(layout);
    return [id, ...widgets.map((widget) => widget.id)];
  });
  expect(new Set(ids).size).toBe(ids.length);
  // The third widget is the content area, after the frame and the title.
  expect(guiTemplatesFor("save")[0]!.widgets[2]!.type).toBe("grid");
  expect(guiTemplatesFor("title")).toEqual([]);
  expect(createGuiLayoutFromTemplate("battle-hud", { width: 640, height: 360 })).toBeUndefined();
});
