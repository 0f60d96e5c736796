/*
 * Checks installGenrePack and packAssetFiles against a small project and a small pack. Most cases
 * build a fresh project, install into it, and then inspect both the returned bundle and the
 * report, because the two have to agree on what was added. They cover a normal install, id
 * conflicts, the choice of a starting point, and a pack that has nothing to apply.
 */
import { expect, it } from "vitest";
import { createSmallProject } from "../../fixtures/small-project";
import { ProjectBundleSchema } from "../../model/bundle";
import { validateProject } from "../../validation/validate-project";
import { balanceEnemies } from "./balance-enemies";
import { expandGenrePack } from "./expand-pack";
import { SMALL_PACK } from "./fixtures/small-pack";
import { installGenrePack } from "./install-pack";
import { packAssetFiles } from "./pack-assets";
import { defineGenrePack } from "./pack-record";

/**
 * The four fields are enough for defineGenrePack. A pack made from them alone has no theme, maps
 * or actors, which the last test relies on.
 */
const NAMES = { id: "hut", name: "Hut", blurb: "", genre: "rustic" };

it("lists every file of the pack once, in the order of its records", () => {
  expect(packAssetFiles(SMALL_PACK)).toEqual([
    "assets/tilesets/hut-yard.png",
    "assets/icons/hut-spit.png",
    ...["panel", "dialogue", "button", "button-selected", "hp-bar", "mp-bar"].map(
      (piece) => `assets/gui/hut-${piece}.png`,
    ),
    "assets/backgrounds/hut-title.png",
    "assets/music/hut-evening.wav",
    "assets/sprites/hut-door.png",
    "assets/sprites/hut-chest.png",
    "assets/sprites/hut-keeper.png",
    "assets/portraits/hut-keeper.png",
    "assets/sprites/hut-creature-slug.png",
  ]);
  // Backslashes in a path become slashes, and a path outside the assets folder is left out, so two
  // records yield one file here.
  const [own] = createSmallProject().assets;
  const assets = ["assets\\sprites\\own.png", "elsewhere/own.png"].map((path) => ({ ...own!, path }));
  expect(packAssetFiles(defineGenrePack({ ...NAMES, assets }))).toEqual(["assets/sprites/own.png"]);
});

it("adds records after the project's own, without new validation issues", () => {
  const project = createSmallProject();
  // A deep copy, since a change made inside the project's own lists would otherwise show up on
  // both sides of the comparison.
  const before = structuredClone(project);
  const { bundle, report } = installGenrePack(project, SMALL_PACK);
  expect(project).toEqual(before);
  // Parsing has to give back an equal bundle, so a field that the schema drops or changes fails
  // here too.
  expect(ProjectBundleSchema.parse(bundle)).toEqual(bundle);
  expect(validateProject(bundle).filter(({ severity }) => severity === "error")).toEqual([]);
  expect(report).toMatchObject({
    assets: 15,
    maps: 1,
    mapStamps: 1,
    databaseEntries: 3,
    audio: 1,
    conflicts: [],
  });
  // The project's maps have to stay in front, because the installer appends the pack's records.
  expect(bundle.maps.slice(0, project.maps.length)).toEqual(project.maps);
  expect(bundle.manifest).toEqual(project.manifest);
  expect(bundle.visualTheme).toEqual(project.visualTheme);
});

it("adds nothing if the project already uses one of the pack's ids, for any kind of record", () => {
  const project = createSmallProject();
  // A map takes the id of one of the pack's icons. That is a conflict because ids of all kinds are
  // compared as one set.
  project.maps[0]!.id = "asset-icon-hut-spit";
  const { bundle, report } = installGenrePack(project, SMALL_PACK, {
    applyTheme: true,
    makeStartingPoint: true,
  });
  expect(bundle).toEqual(project);
  expect(report).toMatchObject({
    assets: 0,
    themeApplied: false,
    startingMapChanged: false,
    conflicts: ["asset-icon-hut-spit"],
  });
  const once = installGenrePack(createSmallProject(), SMALL_PACK).bundle;
  // Expands the pack the same way as the installer, so that the number of animations matches.
  const { assets, animations } = balanceEnemies(SMALL_PACK, expandGenrePack(SMALL_PACK));
  const twice = installGenrePack(once, SMALL_PACK).report.conflicts;
  // On a second install every record of the pack conflicts. The 3 stands for the database entries
  // counted in the first install.
  expect(twice.length).toBe(assets.length + animations.length + 1 + 1 + 1 + 1 + 3);
});

it("adds nothing to a project whose pack was installed before enemies had wind-ups", () => {
  const { bundle } = installGenrePack(createSmallProject(), SMALL_PACK);
  const animations = bundle.animations.filter(({ id }) => !id.includes("-foe."));
  // Makes sure that the filter removed something, or the next check would prove nothing.
  expect(animations.length).toBeLessThan(bundle.animations.length);
  const older = { ...bundle, animations };
  // Compares by identity: with a conflict, the installer hands back the very object it was given.
  expect(installGenrePack(older, SMALL_PACK).bundle).toBe(older);
});

/**
 * Without a declared point, startOf takes half the first map's width and height, rounded down,
 * which gives 5 and 4 for the hut's yard.
 */
const { startingPoint: _declared, ...undeclared } = SMALL_PACK;

it.each([
  [
    "at the pack's starting point",
    SMALL_PACK,
    { startingMapId: "map-hut-yard", startingPosition: { x: 4, y: 6 } },
  ],
  [
    "in the center of the pack's first map",
    undeclared,
    { startingMapId: "map-hut-yard", startingPosition: { x: 5, y: 4 } },
  ],
  [
    "where it did before, if the pack lacks the starting map",
    { ...SMALL_PACK, startingPoint: { mapId: "map-sea", x: 0, y: 0 } },
    { startingMapId: "map-village", startingPosition: { x: 5, y: 5 } },
  ],
])("starts the game %s, with the pack's hero and theme", (_, pack, start) => {
  const { bundle } = installGenrePack(createSmallProject(), pack, {
    applyTheme: true,
    makeStartingPoint: true,
  });
  expect(bundle.manifest.settings).toMatchObject({ ...start, startingActorId: "actor-hut-keeper" });
  expect(bundle.visualTheme?.id).toBe("theme-hut");
});

// With no theme, map or actor in the pack, both options are on but have nothing to apply, so the
// result equals the project and all three flags stay false.
it("doesn't change the starting point or the theme for a pack that has neither", () => {
  const project = createSmallProject();
  const { bundle, report } = installGenrePack(project, defineGenrePack(NAMES), {
    applyTheme: true,
    makeStartingPoint: true,
  });
  expect(bundle).toEqual(project);
  expect(report).toMatchObject({
    themeApplied: false,
    startingMapChanged: false,
    startingActorChanged: false,
  });
});
