/*
 * Tests project validation from the outside: a small valid project is damaged in one way, and the
 * issues that come back are compared. Most tests change the project in place and validate without
 * a memory, since a memory would take a record changed in place for the old one. The last two
 * tests pass a memory, so they make their edits as copies, and they use validation without one as
 * the measure of what is right. The faults come from shared fixtures and from `FORM_FAULTS`, which
 * break the schema itself.
 */
import { produce } from "immer";
import { describe, expect, it } from "vitest";
import { COMMAND_FIELDS } from "../fixtures/command-fields";
import { PROJECT_FAULTS } from "../fixtures/project-faults";
import { seededRandom } from "../fixtures/seeded-random";
import { createSmallProject } from "../fixtures/small-project";
import { MapStroke } from "../maps/map-stroke";
import type { ProjectBundle } from "../model/bundle";
import type { EventCommand } from "../model/commands";
import type { VisualDirection } from "../model/directions";
import { ValidationMemory } from "./memory";
import { checkSchema } from "./schema-check";
import { prepareValidation, validateProject } from "./validate-project";

const idsOf = (project: unknown) => validateProject(project).map((issue) => issue.id);

it("finds no issues in a valid project", () => {
  expect(validateProject(createSmallProject())).toEqual([]);
});

// The ids are compared as a whole list, so a fault must cause exactly these issues, in this order.
it.each(PROJECT_FAULTS)("reports the issues %j", (ids, breakIt) => {
  const project = createSmallProject();
  breakIt(project);
  expect(idsOf(project)).toEqual(ids);
});

it.each(Object.entries(COMMAND_FIELDS))(
  "reports missing records referenced by a command, on a map and in a common event: %s",
  (type, [fields]) => {
    const project = createSmallProject();
    const [called] = project.commonEvents;
    const elder = project.maps[0]!.events[0]!;
    const command = { type, ...fields } as EventCommand;
    // The loop puts the command one level down, so the common event also shows that nested
    // commands are searched.
    called!.commands = [{ type: "loop", maximumIterations: 1, commands: [command] }];
    elder.pages[0]!.commands = [command];
    // Whether an issue is expected follows from the fixture: a command whose fields don't contain
    // the id must not lead to a message about it. The quotes keep longer ids from matching.
    const isNamed = JSON.stringify(fields).includes('"some-id"');
    const isToldOf = ({ name }: { name: string }) =>
      validateProject(project).some(
        ({ location, message }) => location.includes(name) && message.includes('"some-id"'),
      );
    expect(isToldOf(elder)).toBe(isNamed);
    // A common event can run on any map, so its layer can't be checked.
    expect(isToldOf(called!)).toBe(isNamed && type !== "changeMapTile");
  },
);

it("checks a command against all maps its page can lead to, and pictures shown by other events", () => {
  const project = createSmallProject();
  const [village, cave] = project.maps;
  const [elder, other] = village!.events;
  const player = { kind: "player" } as const;
  // The tower is wider than the other maps, so that x = 50 can lie inside it but outside the map
  // of the elder.
  const tower = { ...cave!, id: "map-tower", name: "Tower", width: 60, height: 4 };
  const cells = tower.width * tower.height;
  // The copied lists have the size of the cave. Each needs 60 × 4 = 240 entries here, or the size
  // checks would add issues of their own.
  Object.assign(tower, {
    events: [],
    encounters: [],
    encounterSteps: 0,
    collision: Array(cells).fill(false),
    regions: Array(cells).fill(0),
    layers: [{ ...cave!.layers[0]!, id: "layer-tower", data: Array(cells).fill(0) }],
  });
  project.maps.push(tower);
  elder!.pages[0]!.commands.push(
    { type: "jumpToPosition", target: player, x: 50, y: 1 },
    { type: "changeMapTile", layerId: "layer-tower", x: 50, y: 1, tileId: 0 },
    { type: "erasePicture", pictureId: "sun" },
  );
  // The page can't lead to the tower yet, so the position, the layer and the picture are each
  // reported.
  expect(idsOf(project).map((id) => id.split(":")[0])).toEqual([
    "event-place-bounds",
    "event-tile-layer",
    "event-picture-missing",
  ]);
  const show = { type: "showPicture", pictureId: "sun", assetId: project.assets[0]!.id } as EventCommand;
  // The picture is now shown by another event of the same map, which settles the third issue.
  other!.pages[0]!.commands.push(show);
  const transfer: EventCommand = { type: "transferPlayer", mapId: tower.id, x: 1, y: 1 };
  project.commonEvents.push({ ...project.commonEvents[0]!, id: "common-to-tower", commands: [transfer] });
  const call: EventCommand = { type: "callCommonEvent", commonEventId: "common-to-tower" };
  const { commands } = elder!.pages[0]!;
  // Both ways start from the same three commands, so the direct transfer and the one inside a
  // common event are each tested alone.
  for (const way of [transfer, call]) {
    elder!.pages[0]!.commands = [way, ...commands];
    expect(idsOf(project)).toEqual([]);
  }
});

it("reports references to events on other maps, even if maps share event ids", () => {
  const project = createSmallProject();
  const [village] = project.maps;
  const [elder, other] = village!.events;
  const away = { ...other!, id: "event-away", name: "Mara" };
  // Both events of the cave are called "Mara", so the three messages expected below are identical.
  const cave = { ...village!, id: "map-cave", name: "Cave", events: [away, { ...away, id: "event-both" }] };
  project.maps.push(cave);
  const page = elder!.pages[0]!;
  // Taken after the cave is added but before the commands change, so that issues of the copied map
  // don't count as findings.
  const before = idsOf(project);
  page.commands = [
    { type: "setCameraTarget", target: { kind: "event", eventId: away.id } },
    { type: "eraseEvent", eventId: "event-both" },
  ];
  page.conditions = [{ type: "self-switch", key: "A", value: true, eventId: away.id }];
  const found = () => validateProject(project).filter(({ id }) => !before.includes(id));
  expect(found().map(({ severity, message }) => [severity, message])).toEqual(
    Array(3).fill([
      "warning",
      '"Mara" is on another map, "Cave". Commands only reach events on the current map.',
    ]),
  );
  // The id now exists on the village map, too, so erasing that event is fine there. The camera
  // target and the condition remain, which makes two.
  village!.events.push({ ...other!, id: "event-both" });
  expect(found().filter(({ id }) => id.startsWith("event-elsewhere:map-village"))).toHaveLength(2);
  // After the transfer, the commands can reach the cave. The condition is still reported, since it
  // belongs to the page itself and not to what its commands do.
  page.commands.unshift({ type: "transferPlayer", mapId: cave.id, x: 1, y: 1 });
  expect(found().map(({ id }) => id.split(":")[0])).toContain("event-elsewhere");
  page.conditions = [];
  expect(found().map(({ id }) => id.split(":")[0])).not.toContain("event-elsewhere");
});

it.each<[VisualDirection[], string?]>([
  [[], "This actor has no attack animation, so attacks aren't visible in battle."],
  [
    ["east"],
    "This actor has no attack animation facing north, south or west, so attacks that way aren't visible in battle.",
  ],
  [["south"]],
])("reports missing attack animations if the game has battles: a hero with %j", (directions, message) => {
  const project = createSmallProject();
  const [idle, , attack] = project.animations;
  // The new owner gets a copy of the idle clip and then only the attack clips of the row, so
  // nothing else supplies an attack.
  const own = { ownerId: "figure-own" };
  project.animations.push({ ...idle!, ...own, id: "clip-own" });
  for (const direction of directions) {
    project.animations.push({ ...attack!, ...own, id: `clip-own-${direction}`, direction });
  }
  project.database.actors[0]!.animationSetId = own.ownerId;
  const messages = () => validateProject(project).map((issue) => issue.message);
  expect(messages()).toEqual(message ? [message] : []);
  // Without events and encounters, the game has no battles, and missing attack animations no
  // longer matter.
  for (const map of project.maps) Object.assign(map, { events: [], encounters: [] });
  expect(messages()).not.toContain(message);
});

it("warns about a hero who can only heal, unless a weapon or follower attacks", () => {
  const project = createSmallProject();
  const [hero] = project.database.actors;
  const warned = () => idsOf(project).includes(`actor-only-helps:${hero!.id}`);
  Object.assign(hero!, { skillIds: ["skill-mend"], startingEquipment: {} });
  expect(warned()).toBe(false);
  // With the events gone, no follower can join who would attack for the hero.
  for (const map of project.maps) map.events = [];
  expect(warned()).toBe(true);
  hero!.startingEquipment = { "slot-weapon": "item-sword" };
  expect(warned()).toBe(false);
  // A hero without any skills isn't one who can only heal, so this warning doesn't apply.
  Object.assign(hero!, { skillIds: [], startingEquipment: {} });
  expect(warned()).toBe(false);
});

describe("a value that doesn't match the schema", () => {
  it.each([null, undefined, 7, "project", [], {}, { maps: null }, new Map()])(
    "gets schema issues: %j",
    (value) => {
      const issues = validateProject(value);
      // Needed because `every` is true for an empty list, so the next check alone would pass
      // without any issues.
      expect(issues.length).toBeGreaterThan(0);
      expect(issues.every((issue) => issue.severity === "error" && issue.id.startsWith("schema:"))).toBe(
        true,
      );
    },
  );

  it("gets one issue for each invalid value, with its path and what it needs", () => {
    const project = createSmallProject();
    // -1 is the lowest valid cell, so -2 is the first number that fails.
    project.maps[0]!.layers[1]!.data[3] = -2;
    project.database.skills[2]!.name = "";
    project.database.quests[0]!.objectives[0]!.targetId = "";
    // This is valid text, so the schema accepts it. The missing map isn't in the expected list,
    // because the checks of references don't run while there are schema issues.
    project.manifest.settings.startingMapId = "nowhere";
    expect(validateProject(project).map(({ id, location, message }) => [id, location, message])).toEqual([
      ["schema:0", "maps.0.layers.1.data.3", "Invalid input: expected a whole number of at least -1"],
      ["schema:1", "database.skills.2.name", "Enter some text."],
      // An empty id breaks two rules, but is reported once.
      ["schema:2", "database.quests.0.objectives.0.targetId", "Choose a target."],
    ]);
  });

  it("gets a single issue if it contains itself", () => {
    const project = createSmallProject();
    const page = project.maps[0]!.events[0]!.pages[0]!;
    // The loop's command list is the very list that contains the loop, so following it would never
    // end.
    page.commands.push({ type: "loop", commands: page.commands, maximumIterations: 1 });
    expect(idsOf(project)).toEqual(["schema:0"]);
  });
});

it("fills in fields missing from older projects before it checks them", () => {
  // Both lists get defaults instead of schema issues. The one issue left comes from a skill whose
  // animation went with the list.
  const { plugins: _, animations: __, ...older } = createSmallProject();
  expect(idsOf(older)).toEqual(["skill-animation:skill-slash:attack"]);
});

const FORM_FAULTS: ((project: ProjectBundle) => void)[] = [
  (project) => {
    project.database.skills[0]!.name = "";
  },
  (project) => {
    project.maps[0]!.layers[0]!.data[2] = -5;
    project.maps[0]!.events = [];
  },
  (project) => {
    const plugin = { manifest: { name: "" } } as ProjectBundle["plugins"][number];
    // The entries are all the same object, so one cached result serves 61 places, and each must
    // still get issues with its own path.
    project.plugins = Array(61).fill(plugin);
  },
];

/** Paints like the editor's brushes, which record the cells that differ from the previous list. */
function paintCell(project: ProjectBundle, random: (below: number) => number): ProjectBundle {
  const [map, ...others] = project.maps;
  const stroke = new MapStroke(map!);
  // -7 and 1.5 break the schema, while 9999 passes it and has to be caught by the comparison with
  // the tileset.
  const tileId = [0, 1, 9999, -7, 1.5][random(5)]!;
  stroke.paintTiles(map!.layers[0]!.id, [{ x: random(map!.width), y: random(map!.height), tileId }]);
  // The tileset can lose tiles used in other cells before the stroke is checked.
  const tilesets = project.tilesets.map((tileset) => ({ ...tileset, tiles: tileset.tiles.slice(1) }));
  // Spreading `false` adds nothing, so the tilesets stay the same objects unless the draw is 0.
  return { ...project, maps: [stroke.map, ...others], ...(random(4) === 0 && { tilesets }) };
}

it("returns the same issues with a memory of earlier runs, after any edits", () => {
  // The fixed seed makes a failing sequence of edits repeatable.
  const random = seededRandom(11);
  const memory = new ValidationMemory();
  const history: ProjectBundle[] = [createSmallProject()];
  for (let step = 0; step < 300; step += 1) {
    // Sometimes undo a few steps.
    if (random(4) === 0) history.splice(1 + random(history.length));
    if (random(2) === 0) history.push(paintCell(history.at(-1)!, random));
    const [, breakRecord] = PROJECT_FAULTS[random(PROJECT_FAULTS.length)]!;
    const breakIt = random(8) === 0 ? FORM_FAULTS[random(FORM_FAULTS.length)]! : breakRecord;
    // Immer copies only what an edit touches, so the other records stay the same objects and can
    // be answered from the memory. If an edit throws halfway, the changes it made before that are
    // kept.
    const edited = produce(history.at(-1)!, (draft) => {
      try {
        breakIt(draft as ProjectBundle);
      } catch {
        // An earlier edit has deleted the record that this one changes.
      }
    });
    history.push(edited);
    // `Array.from` runs the preparation to its end. It is done only now and then, so that
    // validation is tested both with and without it.
    if (random(4) === 0) Array.from(prepareValidation(edited, memory));
    // The run without a memory computes everything anew, so a stale result shows up as a
    // difference.
    expect(validateProject(edited, memory)).toEqual(validateProject(edited));
  }
});

it("skips the schema check of a project checked elsewhere, but checks later changes", () => {
  const memory = new ValidationMemory();
  // Without a memory, this parses with the plain schema and returns a bundle with its defaults
  // filled in. The new memory knows nothing of it yet.
  const checked = checkSchema(createSmallProject(), undefined) as { bundle: ProjectBundle };
  Array.from(prepareValidation(checked.bundle, memory, true));
  expect(validateProject(checked.bundle, memory)).toEqual(validateProject(checked.bundle));
  // Each fault starts from the same checked bundle, whose records the memory holds as valid. The
  // changed ones are new objects, so they must be parsed after all.
  for (const breakIt of FORM_FAULTS) {
    const broken = produce(checked.bundle, (draft) => void breakIt(draft as ProjectBundle));
    expect(validateProject(broken, memory)).toEqual(validateProject(broken));
  }
});
