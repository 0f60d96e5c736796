/*
 * Exercises the record schemas with one small sample project: the defaults they fill in, the
 * limits they enforce and the paths of the issues they report. Many cases spread a change over a
 * valid record from that project, so the outcome depends on the change alone. The last group
 * parses the project as a whole, including a round trip through JSON. The project is built once
 * and shared, so a case that alters nested data has to work on a copy.
 */
import { describe, expect, it } from "vitest";
import type { z } from "zod";
import { createSmallProject } from "../fixtures/small-project";
import { ActorSchema, PartyBehaviorRuleSchema } from "./actors";
import { AnimationClipSchema, AttachmentPointSchema } from "./animations";
import { AssetSchema } from "./assets";
import { AudioEntrySchema } from "./audio";
import { BattleAnimationSchema } from "./battle-animations";
import { ProjectBundleSchema } from "./bundle";
import { DatabaseSchema } from "./database";
import { EnemySchema } from "./enemies";
import { AnimationFrameEventSchema } from "./frame-events";
import { GuiLayoutSchema, isRuntimeSupportedWidgetType } from "./gui";
import { HitShapeSchema } from "./hit-shapes";
import { ItemSchema } from "./items";
import { MapEventSchema } from "./map-events";
import { MapStampSchema } from "./map-stamps";
import { MapSchema } from "./maps";
import { DEFAULT_PROJECT_OPTIONS, ProjectCreationOptionsSchema } from "./project-options";
import { SkillSchema } from "./skills";
import { StatusEffectSchema } from "./status-effects";
import { TilesetSchema } from "./tilesets";
import { EnemyTroopSchema } from "./troops";
import { VisualThemeSchema } from "./visual-theme";

const project = createSmallProject();
const { database } = project;
/**
 * Copies only the named fields. A name that the record lacks is skipped without an error, so a
 * misspelled key shows up later as a failed parse or comparison.
 */
const pick = (record: object, ...keys: string[]) =>
  Object.fromEntries(Object.entries(record).filter(([key]) => keys.includes(key)));

describe("defaults", () => {
  const map = project.maps[0]!;
  const actor = database.actors[0]!;
  // These inputs leave out the fields that have defaults, even where the sample project sets them.
  // A field that becomes optional with a default should leave its list here and join the expected
  // additions below. The clip has no frames yet, because its row adds them.
  const required = {
    actor: pick(
      actor,
      "id",
      "name",
      "color",
      "startingLevel",
      "maximumLevel",
      "stats",
      "skillIds",
      "controllable",
      "partyBehavior",
    ),
    map: pick(
      map,
      ...[
        "schemaVersion",
        "id",
        "name",
        "template",
        "width",
        "height",
        "tileWidth",
        "tileHeight",
        "tilesetId",
      ],
      ...["backgroundColor", "combatMode", "layers", "collision", "regions", "events"],
    ),
    clip: { ...pick(project.animations[0]!, "id", "name", "assetId", "action", "direction", "loop") },
  };

  // Each row holds a label, a schema, an input and the fields that parsing should add. Where
  // defaults lie inside a list, as in tiles or frames, the additions repeat the whole list,
  // because the spread below replaces it instead of merging its entries.
  it.each<[string, z.ZodType, object, object]>([
    [
      "asset",
      AssetSchema,
      { id: "a", name: "A", type: "image", category: "music", path: "../a" },
      { tags: [], favorite: false, source: "imported", metadata: {} },
    ],
    [
      "tileset",
      TilesetSchema,
      {
        schemaVersion: 1,
        id: "t",
        name: "T",
        tileWidth: 4,
        tileHeight: 512,
        tiles: [{ id: 0, name: "t", color: "#ABCDEF", collisionKind: "blocked" }],
      },
      {
        margin: 0,
        spacing: 0,
        columns: 1,
        tiles: [
          {
            id: 0,
            name: "t",
            color: "#ABCDEF",
            collisionKind: "blocked",
            collision: false,
            terrain: "ground",
            movementCost: 1,
            region: 0,
            damage: 0,
            tags: [],
          },
        ],
      },
    ],
    [
      "map",
      MapSchema,
      required.map,
      {
        folder: "",
        weather: { kind: "none", intensity: 0.5 },
        lighting: {
          ambientColor: "#000000",
          ambientOpacity: 0,
          darkness: 0,
          playerLightRadius: 0,
          playerLightColor: "#ffe2b0",
          followTimeOfDay: true,
        },
        encounterSteps: 0,
        encounters: [],
        encounterFreeRegionIds: [],
        parallaxLayers: [],
        roofRegions: [],
        tags: [],
      },
    ],
    [
      "actor",
      ActorSchema,
      required.actor,
      {
        nickname: "",
        description: "",
        experienceCurve: { base: 30, extra: 20, accelerationA: 30, accelerationB: 30 },
        statGrowth: {},
        learnedSkills: [],
        startingEquipment: {},
        partyRules: [],
        elementRates: {},
        tags: [],
        notes: "",
      },
    ],
    [
      "party rule",
      PartyBehaviorRuleSchema,
      { id: "r", condition: "always", action: "use-skill" },
      { enabled: true, priority: 0, threshold: 0, cooldownMs: 1500 },
    ],
    [
      "clip",
      AnimationClipSchema,
      { ...required.clip, frames: [{ frame: 0, durationMs: 16 }] },
      {
        frames: [{ frame: 0, durationMs: 16, attachments: [], boxes: [], events: [] }],
        holdFinalFrame: false,
        movementLock: false,
        rotationLock: true,
        interruptible: true,
        cancelWindows: [],
        endBehavior: "idle",
        tags: [],
      },
    ],
    [
      "particle event",
      AnimationFrameEventSchema,
      { type: "particle", attachmentId: "Any text" },
      {
        count: 12,
        color: "#ffd9a0",
        speed: 90,
        spreadDegrees: 180,
        lifetimeMs: 450,
        gravity: 320,
        size: 3,
        endScale: 0.2,
      },
    ],
    [
      "audio entry",
      AudioEntrySchema,
      { id: "a", name: "A", assetId: "a", category: "music", volume: 0, pitch: 1, pan: 0, loop: true },
      { loopStart: 0, loopEnd: 0, fadeInMs: 0, fadeOutMs: 0, tags: [], notes: "" },
    ],
    [
      "theme",
      VisualThemeSchema,
      { id: "t", name: "T" },
      { primaryTextColor: "#fff4d6", accentColor: "#d9aa55", dangerColor: "#c94f55" },
    ],
    [
      "battle animation",
      BattleAnimationSchema,
      { id: "b", name: "B", frames: [{ assetId: "a" }] },
      {
        description: "",
        anchor: "target",
        tags: [],
        frames: [
          {
            assetId: "a",
            frameIndex: 0,
            durationMs: 60,
            offsetX: 0,
            offsetY: 0,
            scale: 1,
            rotation: 0,
            opacity: 1,
            events: [],
          },
        ],
      },
    ],
  ])("fills in exactly the missing fields: %s", (_name, schema, input, added) => {
    // The strict comparison also fails on keys that are present but undefined, so a new default
    // must be added to its row. For the clip, a frame with only `frame` and `durationMs` must gain
    // three empty lists and nothing else.
    expect(schema.parse(input)).toStrictEqual({ ...input, ...added });
  });

  it("keeps existing parts of nested records and fills in the rest", () => {
    // `lighting` is given here but incomplete. Its missing fields must be filled in one by one,
    // since a default for the whole object applies only when the object is absent.
    const parsed = MapSchema.parse({ ...map, lighting: { darkness: 0.5 } });
    expect(parsed.lighting).toMatchObject({ darkness: 0.5, playerLightColor: "#ffe2b0" });
    expect(ActorSchema.parse({ ...actor, experienceCurve: { base: 7 } }).experienceCurve).toEqual({
      base: 7,
      extra: 20,
      accelerationA: 30,
      accelerationB: 30,
    });
    // An empty light differs from a missing one: giving {} asks for a light with all its default
    // values.
    expect(MapEventSchema.parse({ ...map.events[0], light: {} }).light).toEqual({
      color: "#ffd9a0",
      radius: 3,
      intensity: 1,
      flicker: 0,
    });
  });

  it("never shares a default object between two records", () => {
    // The input has no tags, weather or lighting, so both maps get these from the schema's
    // defaults.
    const [first, second] = [MapSchema.parse(required.map), MapSchema.parse(required.map)];
    // Changes a list and two nested objects in place. If the schema handed out the same default
    // instance twice, the second map would show the values 1 and "changed" instead of its own
    // defaults.
    first.tags.push("changed");
    first.weather.intensity = 1;
    first.lighting.darkness = 1;
    expect(second).toMatchObject({ tags: [], weather: { intensity: 0.5 }, lighting: { darkness: 0 } });
  });

  it("drops unknown fields of a shape or event", () => {
    const circle = { shape: "circle", x: 0, y: 0, radius: 2 };
    // `width` belongs to another kind of shape. The parsed circle must equal the input without it,
    // so leftovers from a changed shape don't reach the stored data.
    expect(HitShapeSchema.parse({ ...circle, width: 4 })).toEqual(circle);
    expect(AnimationFrameEventSchema.parse({ type: "footstep", volume: 1 })).toEqual({ type: "footstep" });
  });
});

describe("limits", () => {
  const map = project.maps[0]!;
  // The names are matched by position, so both lists must keep the same order.
  const [actor, skill, enemy, item, status] = [
    database.actors[0]!,
    database.skills[0]!,
    database.enemies[0]!,
    database.items[0]!,
    database.statusEffects[0]!,
  ];
  const event = map.events[0]!;
  const stamp = project.mapStamps[0]!;
  const troop = database.troops[0]!;
  const layout = project.gui[0]!;
  const clip = project.animations[0]!;
  const options = DEFAULT_PROJECT_OPTIONS;
  // Replaces the metadata of the first asset as a whole instead of merging it, so each case
  // controls exactly which metadata fields exist.
  const metadata = (value: object) => ({ ...project.assets[0]!, metadata: value });

  // Each row holds a schema, a valid record, changes to accept and changes to reject. Several
  // pairs sit on both sides of a limit: names of 120 and 121 characters, stamps 128 and 129 wide,
  // troops of 12 and 13 members, 9999 and 10,000 encounter steps. A value of undefined stands for
  // a missing required field. Some accepted changes show what the schemas don't compare: a
  // starting level of 9 passes with a maximum level of 1, and a collision list with one cell
  // passes whatever the size of the map.
  it.each<[z.ZodType, object, object[], object[]]>([
    [
      AssetSchema,
      project.assets[0]!,
      [{ name: "n".repeat(120) }, metadata({ sha256: "A".repeat(64), originX: -3 })],
      [
        { name: "n".repeat(121) },
        { path: "" },
        metadata({ sha256: "a".repeat(63) }),
        metadata({ width: 0 }),
        metadata({ width: 1.5 }),
        metadata({ durationSeconds: 0 }),
        metadata({ gaugeFillBounds: { x: 0, y: 0, width: 1 } }),
        metadata({ role: "hero" }),
      ],
    ],
    [
      MapSchema,
      map,
      [{ width: 2048, height: 4 }, { collision: [true] }, { encounterSteps: 9999 }],
      [
        { width: 3 },
        { height: 2049 },
        { layers: [] },
        { combatMode: undefined },
        { collision: undefined },
        { roofRegions: [{ regionId: 0 }] },
        { parallaxLayers: Array(9).fill({ assetId: "a" }) },
        { encounters: [{ troopId: "t", weight: 1001 }] },
        { encounterSteps: 10_000 },
      ],
    ],
    [
      MapEventSchema,
      event,
      [{ x: 9999 }, { spriteScale: 0.1 }, { name: "n".repeat(120) }],
      [
        { pages: [] },
        { x: -1 },
        { y: 1.5 },
        { interactionRange: 0.2 },
        { pages: [{ ...event.pages[0]!, name: "n".repeat(81) }] },
        { pages: [{ ...event.pages[0]!, conditions: undefined }] },
        { pages: [{ ...event.pages[0]!, trigger: "touch" }] },
      ],
    ],
    [
      MapStampSchema,
      stamp,
      [{ width: 128 }],
      [{ width: 129 }, { cells: [] }, { cells: [{ x: 0, y: 0, layer: "ground", tileId: -1 }] }],
    ],
    [
      EnemyTroopSchema,
      troop,
      [{ members: Array(12).fill({ enemyId: "e" }) }],
      [
        { members: [] },
        { members: Array(13).fill({ enemyId: "e" }) },
        { members: [{ enemyId: "e", x: 20.5 }] },
      ],
    ],
    [
      ActorSchema,
      actor,
      [{ statGrowth: { attack: -0.5 } }, { maximumLevel: 1, startingLevel: 9 }, { spriteScale: 8 }],
      [
        { statGrowth: { luck: 1 } },
        { statCurves: { luck: { atMinimum: 1, atMaximum: 2 } } },
        { startingEquipment: { "bad slot": "item" } },
        { learnedSkills: Array(201).fill({ level: 1, skillId: "s" }) },
        { partyRules: Array(17).fill({ id: "r", condition: "always", action: "attack" }) },
        { skillIds: undefined },
        { spriteScale: 0.05 },
      ],
    ],
    [
      AnimationClipSchema,
      clip,
      [{ mirrored: true }, { phases: { startupFrames: [0], activeFrames: [], recoveryFrames: [] } }],
      [
        { frames: [] },
        { frames: [{ frame: 0, durationMs: 15 }] },
        { phases: { startupFrames: [0], activeFrames: [] } },
        { loop: undefined },
        {
          overlays: Array(5).fill({
            kind: "weapon",
            assetId: "a",
            frameWidth: 1,
            frameHeight: 1,
            originX: 0,
            originY: 0,
          }),
        },
      ],
    ],
    [
      SkillSchema,
      skill,
      [{ basePower: -999_999 }, { cooldownMs: 3_600_000 }, { element: "unknown" }],
      [
        { basePower: 1.5 },
        { range: 10_000.5 },
        { element: "" },
        { projectileSpeed: 0 },
        { projectileLifetimeMs: 0 },
        { hitbox: { shape: "circle", x: 0, y: 0 } },
        { statusEffectIds: undefined },
      ],
    ],
    [
      EnemySchema,
      enemy,
      [{ level: 999 }, { dropItemIds: [] }],
      [{ skillIds: [] }, { level: 1000 }, { color: "#abc" }],
    ],
    [
      ItemSchema,
      item,
      [{ hpRecovery: -20 }],
      [{ hpRecovery: 2.5 }, { maximumStack: 0 }, { statusEffectIds: Array(17).fill("s") }],
    ],
    [
      StatusEffectSchema,
      status,
      [{ attackMultiplier: 0 }],
      [{ attackMultiplier: 100.5 }, { maximumStacks: 0 }],
    ],
    [
      GuiLayoutSchema,
      layout,
      [{ widgets: [{ ...layout.widgets[0]!, width: 0.5, x: -5 }] }],
      [
        { widgets: [{ ...layout.widgets[0]!, width: 0 }] },
        { width: 0.5 },
        { schemaVersion: 2 },
        { screen: "shop" },
      ],
    ],
    [
      ProjectCreationOptionsSchema,
      options,
      [{ genrePackId: "unknown" }, { template: "blank", combatMode: "separate-arena" }],
      [{ projectName: "   " }, { maxActiveParty: 9 }, { maxReserveParty: 100 }, { defaultLanguage: "e" }],
    ],
  ])("accepts values within the limits and rejects others (%#)", (schema, record, good, bad) => {
    // Comparing the error instead of `success` makes a failing case print the issues that were
    // found.
    for (const change of good) expect(schema.safeParse({ ...record, ...change }).error).toBeUndefined();
    for (const change of bad) {
      // The message names the change that was wrongly accepted, cut to 200 characters because some
      // changes contain long lists. JSON omits undefined fields, so a change to undefined is
      // printed as {}.
      expect(schema.safeParse({ ...record, ...change }).success, JSON.stringify(change).slice(0, 200)).toBe(
        false,
      );
    }
  });

  it("requires kebab-case attachment ids", () => {
    // Returns undefined for an accepted id, because a successful parse has no error.
    const issues = (id: string) =>
      AttachmentPointSchema.safeParse({ id, x: 0, y: 0 }).error?.issues.map((issue) => issue.message);
    // Covers an upper-case letter, a dash at either end and a double dash. Each must give exactly
    // one issue, with the text that tells the author what to write.
    for (const id of ["Hand", "-hand", "hand-", "main--hand"]) {
      expect(issues(id)).toEqual(["Use kebab-case letters, numbers, and dashes."]);
    }
    // 41 letters have a valid form, so the only issue is the length.
    expect(issues("a".repeat(41))).toHaveLength(1);
    expect(issues("bowstring-hand")).toBeUndefined();
  });

  it("trims the texts of creation options", () => {
    const parsed = ProjectCreationOptionsSchema.parse({
      ...options,
      projectName: " My game ",
      developer: "  ",
    });
    // The developer's two spaces become an empty text, which is allowed because that field has no
    // minimum length.
    expect([parsed.projectName, parsed.developer]).toEqual(["My game", ""]);
  });

  it("recognizes the widgets that the game draws", () => {
    // The names are case-sensitive. "constructor" would be found by a plain lookup in an object,
    // since objects inherit a property of that name.
    expect(["tab-bar", "Tab-bar", "constructor"].map(isRuntimeSupportedWidgetType)).toEqual([
      true,
      false,
      false,
    ]);
  });
});

describe("cell lists", () => {
  const map = project.maps[0]!;
  const layer = map.layers[0]!;

  // Each row pairs a change with the path of the single issue expected. In [0, -1, -2, 1.5] the
  // cells at 2 and 3 are both invalid, but only index 2 is reported, and -1 is a valid tile.
  // Regions range from 0 to 255, so 256 at index 2 is reported and the -1 after it isn't. If the
  // value is missing or isn't a list, the path ends at the list itself.
  it.each<[object, (string | number)[]]>([
    [{ layers: [layer, { ...layer, data: [0, -1, -2, 1.5] }] }, ["layers", 1, "data", 2]],
    [{ layers: [{ ...layer, data: [0, "1"] }] }, ["layers", 0, "data", 1]],
    [{ layers: [{ ...layer, data: undefined }] }, ["layers", 0, "data"]],
    [{ collision: [true, false, 0] }, ["collision", 2]],
    [{ collision: "no list" }, ["collision"]],
    [{ regions: [0, 255, 256, -1] }, ["regions", 2]],
    [{ regions: null }, ["regions"]],
  ])("reports the first invalid cell (%#)", (change, path) => {
    const issues = MapSchema.safeParse({ ...map, ...change }).error!.issues;
    // The comparison covers the whole list of issues, so a second issue for a later cell would
    // fail the case.
    expect(issues.map((issue) => issue.path)).toEqual([path]);
  });

  it("are shared with the input, not copied", () => {
    const parsed = MapSchema.parse(map);
    // `toBe` compares identity, so the parsed map must hold the very same array as the input.
    // Writing to a cell of the parsed map therefore changes the input too; copy the list first if
    // the two must stay apart. An ordinary Zod array would return a new one.
    expect(parsed.layers[0]!.data).toBe(layer.data);
    expect(parsed.collision).toBe(map.collision);
  });
});

it("reports an invalid name of an actor's equipment slot", () => {
  const actor = { ...database.actors[0]!, startingEquipment: { "bad slot": "item" } };
  // The invalid part is the key and not the item, so the path must end with the slot's name.
  // Matching an array also checks its length, so no other issue may appear.
  expect(ActorSchema.safeParse(actor).error?.issues).toMatchObject([
    {
      path: ["startingEquipment", "bad slot"],
      message: "Use letters, numbers, dots, dashes, or underscores.",
    },
  ]);
});

describe("ProjectBundleSchema", () => {
  // Replaces top-level parts of the project and returns the paths of the issues joined by dots, or
  // undefined if the bundle is valid.
  const problems = (change: object) =>
    ProjectBundleSchema.safeParse({ ...project, ...change }).error?.issues.map((issue) =>
      issue.path.join("."),
    );

  it("keeps everything when a project is parsed, written and parsed again", () => {
    // For this to hold, the sample project must spell out every default and contain no key set to
    // undefined: parsing would add the former, and JSON would drop the latter. It also fails if a
    // schema lacks a field that the project uses, because unknown fields are dropped.
    expect(ProjectBundleSchema.parse(JSON.parse(JSON.stringify(project)))).toStrictEqual(project);
  });

  it("fills in lists missing from early projects", () => {
    // The rest pattern builds a shallow copy without the four lists, so the shared project keeps
    // them.
    const { animations: _a, mapStamps: _m, plugins: _p, locales: _l, ...early } = project;
    expect(ProjectBundleSchema.parse(early)).toMatchObject({
      animations: [],
      mapStamps: [],
      plugins: [],
      locales: {},
    });
    // The database has later lists of its own, so it is checked separately with its own schema.
    const { troops: _t, elements: _e, formations: _f, battleAnimations: _b, ...earlyDatabase } = database;
    expect(DatabaseSchema.parse(earlyDatabase)).toMatchObject({
      troops: [],
      elements: [],
      formations: [],
      battleAnimations: [],
    });
  });

  // Rows with undefined expect a valid bundle. An item that is listed twice is among them, so this
  // schema doesn't reject duplicate ids. The two locale rows differ in what is wrong: "e" fails as
  // a key, while under "fr" it is the empty name, so that path goes one level deeper.
  it.each([
    [{ maps: [] }, ["maps"]],
    [{ tilesets: [] }, ["tilesets"]],
    [{ assets: [], commonEvents: [], gui: [], audio: [] }, undefined],
    [{ plugins: Array(61).fill({}) }, ["plugins"]],
    [{ locales: { e: { name: "E" } } }, ["locales.e"]],
    [{ locales: { fr: { name: "" } } }, ["locales.fr.name"]],
    [{ database: { ...database, items: [...database.items, database.items[0]] } }, undefined],
    [{ database: { ...database, quests: undefined } }, ["database.quests"]],
  ])("accepts valid lists and reports the path of an invalid value (%#)", (change, paths) => {
    const found = problems(change);
    // Further issues are tolerated here, since a change such as 61 empty plugins can break more
    // than one rule.
    if (paths) expect(found).toEqual(expect.arrayContaining(paths));
    else expect(found).toBeUndefined();
  });

  it("reports the path of an issue deep in nested commands", () => {
    // The edit below reaches deep into the commands, so a shallow copy would change the project
    // that the other cases share.
    const bad = structuredClone(project);
    const command = bad.maps[0]!.events[0]!.pages[0]!.commands[1]!;
    // Narrows the command to the type that has choices, and stops with a clear message if the
    // sample project's event no longer has this command in second place.
    if (command.type !== "showChoices") throw new Error("The elder asks first.");
    // The amount of 0 is the only invalid value in this command.
    command.choices[0]!.commands[2] = { type: "giveItem", itemId: "item-potion", amount: 0 };
    // The path has to lead through both levels of commands to the exact field. Expecting a single
    // entry also ensures that the other command types don't add issues of their own.
    expect(problems(bad)).toEqual(["maps.0.events.0.pages.0.commands.1.choices.0.commands.2.amount"]);
  });
});
