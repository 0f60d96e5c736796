/*
 * Checks each registered pack as it would reach a project: its drawings, picture files, scenery,
 * encounters and enemy animations. Most tests expand or install the pack, collect every fault into
 * a list and expect that list to be empty, so one run names all faults instead of stopping at the
 * first. The picture test also reads the `templates` folder, so it needs the files on disk.
 */
import { createHash } from "node:crypto";
import { existsSync, readFileSync } from "node:fs";
import { join } from "node:path";
import { describe, expect, test } from "vitest";
import { characterOfSheet } from "../../animation/animation-sets";
import { createSmallProject } from "../../fixtures/small-project";
import { markOf } from "../../maps/tile-marks";
import { clipOwnerKey } from "../../model/animations";
import { ProjectBundleSchema } from "../../model/bundle";
import type { MapStamp } from "../../model/map-stamps";
import { runSync } from "../../model/sliced-work";
import { type ValidationIssue, validateProject } from "../../validation/validate-project";
import { expandGenrePack } from "./expand-pack";
import { FANTASY_PACK } from "./fantasy/pack";
import { installGenrePack } from "./install-pack";
import { packAssetRoot } from "./pack-paths";
import { packTilesetPlans, planPackWorld } from "./planning/world";
import { PACKS } from "./registry";

/**
 * Five levels up from this folder is the root of the repository.
 */
const TEMPLATES = join(import.meta.dirname, "../../../../../templates");

/**
 * The names must match in full, so a renamed piece drops out of the checks below unless it is
 * renamed here too.
 */
const FLAT =
  /^(Plank Bridge|Cold Campfire|Faded Crossing|Hopscotch|Open Hatch|Last Supplies|Opened Floor|Cushions|Floor Signs|Fallen Notices|Torn Mattress|Parking Bay Line|Bedroll|Barter Blanket)$/;
/**
 * Scenery that may be drawn in front of characters although it blocks no cell.
 */
const HANGS_OR_GIVES_WAY = /^(Washing Line|String of Lights|Canvas Shelter|Fern)$/;

test("players can climb the fantasy pack's stairs in a wall", () => {
  const tiles = expandGenrePack(FANTASY_PACK).tilesets.flatMap((tileset) => tileset.tiles);
  const steps = tiles.filter(({ name }) => /^(Stairs|Barrow Steps) 2,\d$/.test(name));
  // The fixed count keeps the next check from passing on an empty list after a renaming.
  expect(steps).toHaveLength(15);
  expect(steps.filter((tile) => markOf(tile) !== "opens")).toEqual([]);
});

// The editor doesn't show problems in a pack's drawings, so these tests have to find them.
describe.each(PACKS)("$name", (pack) => {
  test("has no errors in its drawings, and creates all rooms and maps", () => {
    const { rooms, maps } = runSync(planPackWorld(pack, packTilesetPlans(pack)));
    // Puts the id of the room or map before each problem, so a failure shows which drawing to
    // correct.
    const faults = [...rooms, ...maps].flatMap(({ spec, problems }) =>
      problems.map((problem) => `${spec.id}: ${problem}`),
    );
    expect(faults).toEqual([]);
    // Comparing whole lists also catches a room that was left out or moved.
    expect(rooms.map(({ spec }) => spec)).toEqual(pack.stampSpecs);
    expect(maps.map(({ spec }) => spec)).toEqual(pack.mapSpecs);
  });

  test("ships every file of its records, with the recorded size and digest", () => {
    const faults = expandGenrePack(pack).assets.flatMap(({ path, type, metadata }) => {
      const file = join(TEMPLATES, packAssetRoot(pack.id), path);
      // Returning here keeps `readFileSync` from throwing, so the remaining files are still
      // checked.
      if (!existsSync(file)) {
        return [`${path} is missing`];
      }
      const content = readFileSync(file);
      // Other kinds of asset only have to exist. In a PNG, the width is at byte 16, after an
      // 8-byte signature and a chunk's 4-byte length and 4-byte type, and the height follows at
      // 20.
      if (type !== "image") return [];
      // A PNG file starts with its size.
      const size = [content.readUInt32BE(16), content.readUInt32BE(20)];
      const digest = createHash("sha256").update(content).digest("hex");
      // The sizes are joined to text such as "64,32", because two arrays are never equal by `!==`.
      // A picture can report both faults.
      return [
        ...(size.join() === [metadata.width, metadata.height].join()
          ? []
          : [`${path} is ${size.join(" × ")}`]),
        ...(digest === metadata.sha256 ? [] : [`${path} is another picture than its record says`]),
      ];
    });
    expect(faults).toEqual([]);
  });

  test("offers no flat scenery that covers characters or blocks them", () => {
    const { mapStamps, tilesets } = expandGenrePack(pack);
    const scenery = mapStamps.filter(({ tags }) => tags.includes("scenery"));
    // Goes by the displayed name and falls back to the plain one.
    const called = (name: RegExp) => (stamp: MapStamp) => name.test(stamp.displayName ?? stamp.name);
    const flat = scenery.filter(called(FLAT));
    // Each pack must have at least one flat piece, or the loop would check nothing.
    expect(flat).not.toEqual([]);
    for (const { tilesetId, cells, collisionCells } of flat) {
      const { tiles } = tilesets.find(({ id }) => id === tilesetId)!;
      expect(collisionCells).toEqual([]);
      // Cells on any other layer could cover a character or belong to the ground.
      expect(cells.filter((cell) => cell.layer !== "details")).toEqual([]);
      // A tile can block by its own mark even when the stamp lists no collision cells, so both are
      // checked.
      expect(cells.filter((cell) => markOf(tiles[cell.tileId]!) === "blocks")).toEqual([]);
    }
    // Finds the opposite case: pieces with foreground cells that leave every cell walkable.
    const inFrontOfNothing = scenery.filter(
      ({ cells, collisionCells }) =>
        collisionCells.length === 0 && cells.some(({ layer }) => layer === "foreground"),
    );
    expect(inFrontOfNothing.filter((stamp) => !called(HANGS_OR_GIVES_WAY)(stamp))).toEqual([]);
  });

  test("has a battle background for each map with random encounters", () => {
    const bare = expandGenrePack(pack).maps.filter(
      ({ encounters, battleBackgroundAssetId }) => encounters.length > 0 && !battleBackgroundAssetId,
    );
    expect(bare.map(({ id }) => id)).toEqual([]);
  });

  test("adds no errors to a project", () => {
    const { bundle } = installGenrePack(createSmallProject(), pack, {
      applyTheme: true,
      makeStartingPoint: true,
    });
    // Equality shows that the schema accepts the bundle and neither drops a field nor fills in a
    // default.
    expect(ProjectBundleSchema.parse(bundle)).toEqual(bundle);
    // A missing record counts as a fault whatever its severity.
    const isFault = ({ id, severity }: ValidationIssue) =>
      severity === "error" || id.startsWith("missing-record:");
    expect(validateProject(bundle).filter(isFault)).toEqual([]);
  });

  test("gives every enemy a long wind-up, but not other characters with the same sheet", () => {
    const { animations, database } = installGenrePack(createSmallProject(), pack).bundle;
    // Returns how long the first frame of each attack clip of one owner lasts, in milliseconds.
    const firstFrames = (setId: string) =>
      animations
        .filter((clip) => clipOwnerKey(clip) === setId && clip.action === "attack")
        .map(({ frames }) => frames[0]!.durationMs);
    const enemies = database.enemies.filter(({ id }) => id.startsWith(`enemy-${pack.id}-`));
    // Makes sure that the id prefix found all the pack's enemies.
    expect(enemies).toHaveLength(pack.database.enemies.length);
    for (const { spriteAssetId, animationSetId } of enemies) {
      // The clips that belong to the sheet itself keep their quick 70 ms start in all eight attack
      // clips, so other characters with that sheet are unaffected.
      expect(firstFrames(spriteAssetId!)).toEqual(Array(8).fill(70));
      // The enemy's own set carries the slow start, and even its shortest one must exceed 400 ms.
      expect(Math.min(...firstFrames(animationSetId!))).toBeGreaterThan(400);
      expect(characterOfSheet(spriteAssetId!, animations)).toBeUndefined();
    }
  });
});
