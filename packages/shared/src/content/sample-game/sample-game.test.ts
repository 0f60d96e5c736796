/*
 * Builds the sample game's bundle once while the module loads and checks its finished content:
 * schema, validation, reachable events, blocked cells, save points and pictures. The tests share
 * that one bundle, and the first test renames two records in it, so later tests run against the
 * renamed copy and must not depend on those names. The command list and the arrival points are
 * also gathered at load time, because it.each needs its rows before a test runs.
 */
import { expect, it } from "vitest";
import { unreachableEvents } from "../../fixtures/unreachable-events";
import { mapIndex } from "../../maps/cells";
import { markOf } from "../../maps/tile-marks";
import { ProjectBundleSchema } from "../../model/bundle";
import type { EventCommand } from "../../model/commands";
import { validateProject } from "../../validation/validate-project";
import { createSampleAssets } from "./furnishings/pictures";
import { createSampleProjectBundle } from "./sample-game";

const bundle = createSampleProjectBundle();
/** Choices and conditions contain lists of commands. */
function everyCommand(commands: readonly EventCommand[]): EventCommand[] {
  // The parent command comes first, then what it contains, to any depth. A transfer inside a
  // choice inside a condition is therefore found too.
  return commands.flatMap((command) => {
    if (command.type === "showChoices") {
      return [command, ...command.choices.flatMap((choice) => everyCommand(choice.commands))];
    }
    if (command.type !== "conditional") return [command];
    // Both branches are collected, whatever the condition would decide in play.
    return [command, ...everyCommand([...command.thenCommands, ...command.elseCommands])];
  });
}
/**
 * Covers the pages of map events only. Commands in common events are not in this list.
 */
const allCommands = bundle.maps.flatMap(({ events }) =>
  events.flatMap(({ pages }) => pages.flatMap((page) => everyCommand(page.commands))),
);

it("is a complete project, and a new copy each time", () => {
  // Equality also shows that parsing adds no default and strips no unknown key.
  expect(ProjectBundleSchema.parse(bundle)).toEqual(bundle);
  bundle.database.elements[0]!.name = "Changed";
  bundle.maps[0]!.events[0]!.name = "Changed";
  // The renames above must not show up here. They would if two bundles shared these records.
  const again = createSampleProjectBundle();
  expect(again.database.elements[0]!.name).toBe("Physical");
  expect(again.maps[0]!.events[0]!.name).toBe("On Entering");
});

it("has no validation issues", () => {
  expect(validateProject(bundle)).toEqual([]);
});

it("names each page of an event differently, so that authors can tell the tabs apart", () => {
  // A set drops duplicates, so two pages both named "Intro" give a size of 1 against a length of
  // 2.
  const repeated = bundle.maps.flatMap(({ events }) =>
    events.filter(({ pages }) => new Set(pages.map(({ name }) => name)).size < pages.length),
  );
  expect(repeated.map(({ name }) => name)).toEqual([]);
});

it("always shows the same portrait for a speaker", () => {
  const faces = allCommands.flatMap((command) =>
    command.type === "showText" ? [[command.speaker, command.portraitAssetId]] : [],
  );
  // Compares distinct speaker and portrait pairs with distinct speakers. A speaker shown once with
  // a portrait and once without makes two pairs for one name and fails. Messages without a speaker
  // count as one more speaker, with no portrait.
  expect(new Set(faces.map(String)).size).toBe(new Set(faces.map(([speaker]) => speaker)).size);
});

const { startingMapId, startingPosition } = bundle.manifest.settings;
/**
 * The starting position and the target of each transfer found in map events. A new goTo is tested
 * here without further work.
 */
const arrivals = [
  { mapId: startingMapId, ...startingPosition },
  ...allCommands.flatMap((command) => (command.type === "transferPlayer" ? [command] : [])),
];

it.each(arrivals)("lets the player reach everything on $mapId from $x,$y", ({ mapId, x, y }) => {
  const map = bundle.maps.find(({ id }) => id === mapId)!;
  expect(map.collision[mapIndex(map, x, y)]).toBe(false);
  // An arrival cell must hold no event, not even one the player could walk through.
  expect(map.events.filter((event) => event.x === x && event.y === y).map(({ id }) => id)).toEqual([]);
  expect(unreachableEvents(map, x, y)).toEqual([]);
});

/** Cells with events are exempt: people and doors can be on cells that scenery would block. */
it.each(bundle.maps)("blocks every cell with solid scenery on $name", (map) => {
  const stamps = bundle.mapStamps.filter(({ tilesetId }) => tilesetId === map.tilesetId);
  const { tiles } = bundle.tilesets.find(({ id }) => id === map.tilesetId)!;
  // Tile ids that must block: tiles marked so themselves, and the tiles a stamp places on its
  // collision cells.
  const solid = new Set([
    ...tiles.flatMap((tile) => (markOf(tile) === "blocks" ? [tile.id] : [])),
    ...stamps.flatMap(({ cells, collisionCells }) =>
      cells
        .filter((cell) => collisionCells.some(({ x, y }) => x === cell.x && y === cell.y))
        .map(({ tileId }) => tileId),
    ),
  ]);
  const taken = new Set(map.events.map(({ x, y }) => mapIndex(map, x, y)));
  // Lists cells that show a solid tile yet can be walked on, as "x,y". On a map 28 cells wide,
  // index 65 becomes "9,2": 65 % 28 is 9 and 65 / 28 rounds down to 2.
  const open = map.layers.flatMap(({ data }) =>
    data.flatMap((tile, cell) =>
      solid.has(tile) && !map.collision[cell] && !taken.has(cell)
        ? [`${cell % map.width},${Math.floor(cell / map.width)}`]
        : [],
    ),
  );
  expect(open).toEqual([]);
});

it("saves only when the player uses a save point", () => {
  const saving = bundle.maps.flatMap(({ events }) =>
    events.filter(({ pages }) =>
      pages.some((page) => everyCommand(page.commands).some(({ type }) => type === "saveGame")),
    ),
  );
  // The order follows the maps in the bundle. A new save point has to be added here.
  expect(saving.map(({ id }) => id)).toEqual(["event-village-save", "event-catacomb-save"]);
  expect(saving.flatMap(({ pages }) => pages.map(({ trigger }) => trigger))).toEqual([
    "interaction",
    "interaction",
  ]);
});

it("has a picture for every piece of furniture, and for the seal when closed and open", () => {
  const sheets = new Set(createSampleAssets().map(({ id }) => id));
  const drawn = new Set(bundle.animations.map(({ assetId, action }) => `${assetId} ${action}`));
  const shown = bundle.maps.flatMap(({ events }) =>
    events.flatMap((event) =>
      event.pages.flatMap((page) => {
        // A page's own sprite takes precedence over the event's. Sprites from other sheets are
        // skipped below.
        const sheet = page.spriteAssetId ?? event.spriteAssetId ?? "";
        return sheets.has(sheet) ? [`${sheet} ${page.animationAction ?? event.animationAction}`] : [];
      }),
    ),
  );
  // Without this line the test would still pass if the seal lost its opening page.
  expect(shown).toContain("asset-object-grave-seal opening");
  expect(shown.filter((picture) => !drawn.has(picture))).toEqual([]);
});

it("blocks the outer cells of wide objects", () => {
  const village = bundle.maps.find(({ id }) => id === "map-village")!;
  const { x, y } = village.events.find(({ id }) => id === "prop-village-memorial")!;
  // The event stands on the middle cell, so its neighbours to the left and right need collision of
  // their own.
  expect([x - 1, x + 1].map((column) => village.collision[mapIndex(village, column, y)])).toEqual([
    true,
    true,
  ]);
});
