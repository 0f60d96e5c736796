import { seededRandom } from "@halvane/shared/fixtures/seeded-random";
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { createImage } from "@halvane/shared/pixels/image-buffer";
import { SheetPainting } from "@halvane/shared/pixels/sheet-painting";
import { beforeEach, expect, it } from "vitest";
import { createStore } from "zustand";
import { redo, undo } from "../../app/undo-and-redo";
import { useEditorStore } from "../../store/editor-store";
import type { PaintSession } from "./paint-session";
import { captureUndoKeys } from "./undo-in-painting";

const store = useEditorStore.getState;
const title = () => store().openedProject!.bundle.manifest.gameTitle;
const rename = (name: string) =>
  store().mutateBundle(
    `Rename ${name}`,
    ({ manifest }) => void Object.assign(manifest, { gameTitle: name }),
    "title",
  );

beforeEach(() => {
  store().loadProject({ rootPath: "/willow", bundle: createSmallProject(), recoveryAvailable: false });
});

function openPainting() {
  const painting = new SheetPainting(createImage(8, 1));
  const progress = createStore(() => ({ isSaving: false }));
  const session = {
    painting,
    progress,
    takeStep: (step: "undo" | "redo") => painting[step](),
  } as unknown as PaintSession;
  return {
    painting,
    show: () => captureUndoKeys(session),
    paint(x: number, color: number) {
      painting.paint([{ x, y: 0 }], [color, 0, 0, 255]);
      painting.commit();
    },
  };
}

it.each([1, 2, 3, 4])("undoes and redoes strokes and project steps in order, run %i", (seed) => {
  const random = seededRandom(seed);
  rename("Before painting");
  const { painting, show, paint } = openPainting();
  const state = () => [title(), ...painting.image.data.filter((_, byte) => byte % 4 === 0)].join(" ");
  const states = [state()];
  let leave = show();
  paint(0, 9);
  states.push(state());
  let place = 1;
  /** Letters typed into one name are one step, unless something else was done between them. */
  let isNaming = false;
  for (let press = 1; press < 300; press += 1) {
    const kind = (
      ["paint", "name", "name elsewhere", "undo", "undo", "undo", "redo", "redo", "redo"] as const
    )[random(9)]!;
    if (kind === "undo" || kind === "redo") {
      (kind === "undo" ? undo : redo)();
      const next = place + (kind === "undo" ? -1 : 1);
      if (next in states) place = next;
      isNaming &&= next !== place;
    } else {
      if (kind === "paint") paint(random(8), 1 + random(4));
      if (kind === "name elsewhere") leave();
      if (kind !== "paint") rename(`${press}`);
      if (kind === "name elsewhere") leave = show();
      // Painting a pixel in the same color again adds no step.
      if (state() === states[place]) continue;
      if (kind === "paint" || !isNaming) place += 1;
      states.splice(place, states.length, state());
      isNaming = kind !== "paint";
    }
    expect([press, kind, state()]).toEqual([press, kind, states[place]]);
  }
  leave();
});

it("doesn't undo earlier steps during the first stroke", () => {
  rename("Before painting");
  const { painting, show } = openPainting();
  const leave = show();
  painting.paint([{ x: 0, y: 0 }], [9, 0, 0, 255]);
  undo();
  expect(title()).toBe("Before painting");
  leave();
});

it("undoes a stroke that was interrupted by opening another tool", () => {
  const { painting, show } = openPainting();
  const leave = show();
  painting.paint([{ x: 0, y: 0 }], [9, 0, 0, 255]);
  leave();
  const leaveAgain = show();
  undo();
  expect(painting.image.data[0]).toBe(0);
  leaveAgain();
});
