/*
 * Checks createProjectBundle from the outside: the shape of the bundle, the first map, the effect
 * of the options, and the healing event. Projects are built from the default options with the
 * "blank" template unless a test chooses otherwise. Expected positions and counts follow from the
 * formulas in battle-hud.ts and first-map.ts, so they change together.
 */
import { expect, it, vi } from "vitest";
import { EventInterpreter } from "../../events/interpreter";
import { createEventState } from "../../fixtures/event-state";
import { ProjectBundleSchema } from "../../model/bundle";
import { DEFAULT_PROJECT_OPTIONS, type ProjectTemplate } from "../../model/project-options";
import { inSchemaOrder } from "../../validation/schema-order";
import { createProjectBundle } from "./new-project";

const build = (choices: object = {}) =>
  createProjectBundle({ ...DEFAULT_PROJECT_OPTIONS, template: "blank", ...choices });

it("creates a complete project that saving doesn't change", () => {
  const bundle = build({ projectName: " Lantern ", developer: "  " });
  // toStrictEqual also tells a missing key from one set to undefined. JSON drops undefined values,
  // so such a key anywhere in the bundle fails here.
  expect(ProjectBundleSchema.parse(JSON.parse(JSON.stringify(bundle)))).toStrictEqual(bundle);
  expect(bundle.manifest).toMatchObject({ projectName: "Lantern", developer: "" });
  // The positions are 360 - 58 and 360 - 34. The colors are those of restyleBattleHud, which shows
  // that the art step ran.
  expect(bundle.gui[0]!.widgets.map((widget) => [widget.y, widget.color])).toEqual([
    [302, "#e8efda"],
    [326, "#9fcf95"],
  ]);
});

it.each(["", "fantasy", "sci-fi", "modern", "post-apoc"])(
  "has its fields in the order of the schema, with the pack %j",
  (genrePackId) => {
    const bundle = build({ template: "starter-assets", genrePackId });
    const ordered = inSchemaOrder(ProjectBundleSchema, bundle);
    // Compares strings because they keep the order of keys, which toEqual ignores.
    expect(JSON.stringify(ordered) === JSON.stringify(ProjectBundleSchema.parse(bundle))).toBe(true);
  },
);

it("decorates the first map with a shore, a path and flowers", () => {
  const [map] = build().maps;
  const [ground, details] = map!.layers.map((layer) => layer.data);
  const count = (data: number[], tile: number) => data.filter((entry) => entry === tile).length;
  // The shore is 2 * 30 + 2 * 18 = 96 cells, and the path is 21 columns by 3 rows.
  expect([count(details!, 2), count(ground!, 1), count(details!, 7)]).toEqual([96, 63, 11]);
  expect(map!.collision.filter(Boolean)).toHaveLength(96);
  const flowers = details!.flatMap((tile, index) =>
    tile === 7 ? [[index % 30, Math.floor(index / 30)]] : [],
  );
  expect(flowers.slice(0, 3)).toEqual([
    [27, 2],
    [22, 3],
    [17, 4],
  ]);
});

it("uses the wizard's options, not only the template", () => {
  const party = build({ partyMode: "party", combatMode: "separate-arena" });
  expect(party.database.actors[0]!.partyBehavior).toBe("balanced");
  expect(party.manifest.settings.gameplay).toMatchObject({
    characterSwitching: true,
    combatMode: "separate-arena",
  });
  expect(party.maps[0]!.events[1]!.pages[0]!.commands[0]).toMatchObject({ battleMode: "separate-arena" });

  // Drops the manifest except its settings, because each build has its own id and creation time.
  const withoutIdentity = (template: ProjectTemplate) => {
    const { manifest, ...rest } = build({ template });
    return { ...rest, settings: manifest.settings };
  };
  for (const template of [
    "top-down",
    "separate-arena",
    "party",
    "small-adventure",
    "tobble-sample",
  ] as const) {
    expect(withoutIdentity(template)).toEqual(withoutIdentity("blank"));
  }
  // An unknown pack is ignored, so the project still gets its usual first map.
  expect(build({ genrePackId: "no-such-pack" }).maps[0]!.id).toBe("map-start");
});

it("rejects invalid options and names each field", () => {
  // Both names must appear in one error, so parsing may not stop at the first bad field. The
  // pattern uses [\s\S] because a dot doesn't match line breaks.
  expect(() => build({ projectName: " ", gameTitle: " " })).toThrow(/projectName[\s\S]*gameTitle/);
});

it("includes a healing point that works", async () => {
  const { commonEvents } = createProjectBundle(DEFAULT_PROJECT_OPTIONS);
  const restoreParty = vi.fn();
  const host = { restoreParty, showText: () => {} };
  // The host offers only what the event is expected to call.
  await new EventInterpreter(createEventState(), commonEvents, host).run(commonEvents[0]!.commands);
  expect(restoreParty).toHaveBeenCalledOnce();
});
