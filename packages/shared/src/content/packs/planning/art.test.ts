import { expect, it } from "vitest";
import { AnimationClipSchema } from "../../../model/animations";
import type { GenreObjectSpec } from "../art-specs";
import { planGenreIcon } from "./icons";
import { objectClips, planGenreObject } from "./objects";
import { planGenreTheme } from "./theme";

const object = (changes: Partial<GenreObjectSpec>) =>
  planGenreObject({ id: "hut-thing", name: "Thing", shape: "chest", color: "#704a26", ...changes });

it.each<[GenreObjectSpec["behavior"], [columns: number, rows: number], [action: string, cells: number[]][]]>([
  [undefined, [1, 1], [["idle", [0]]]],
  [
    "stateful",
    [5, 2],
    [
      ["closed", [0]],
      ["opening", [5, 6, 7, 8, 9]],
    ],
  ],
  [
    "switched",
    [6, 2],
    [
      ["inactive", [0]],
      ["active", [6, 7, 8, 9, 10, 11]],
    ],
  ],
  ["animated", [6, 1], [["idle", [0, 1, 2, 3, 4, 5]]]],
])("gives a %s object its rows and clips", (behavior, [columns, rows], clips) => {
  const plan = object({ behavior, height: 64 });
  expect(plan).toMatchObject({
    columns,
    rows,
    width: 48 * columns,
    height: 64 * rows,
    originX: 24,
    originY: 60,
  });
  const made = objectClips(plan);
  expect(made.map((clip) => AnimationClipSchema.parse(clip))).toEqual(made);
  expect(made.map(({ action, frames }) => [action, frames.map(({ frame }) => frame)])).toEqual(clips);
  expect(made[0]!.frames[0]!.attachments).toContainEqual({ id: "center", x: 0, y: -21 });
});

it("shows an opening object slightly open in its first frame, and completely open in its last", () => {
  const opening = object({ behavior: "stateful" }).frames.filter(({ stateId }) => stateId === "opening");
  expect(opening.map(({ open }) => open)).toEqual([0.2, 0.4, 0.6, 0.8, 1]);
});

it("fills in the defaults of icons and themes", () => {
  const icon = planGenreIcon({ id: "hut-rest", name: "Rest", shape: "sigil", group: "status" });
  expect(icon).toMatchObject({ tint: "arcane", motif: "none" });
  const colors = { ink: "#101010", panel: "#202020", frame: "#604020", accent: "#d0a040" };
  const theme = planGenreTheme({
    id: "hut",
    name: "Hut",
    frame: "timber",
    backdrop: "ruin",
    palette: { ...colors, mana: "#0000ff" },
  });
  expect(theme.palette).toMatchObject({ ...colors, danger: "#c04a4a", mana: "#0000ff" });
  expect(theme.pieces.flatMap(({ piece, fill }) => (fill ? [[piece, fill]] : []))).toEqual([
    ["hp-bar", "#c04a4a"],
    ["mp-bar", "#0000ff"],
  ]);
});
