/*
 * Builds new database records with defaults, one factory per list, and adds records to a project.
 * createEntry looks up the list's factory and passes it the project, from which some factories
 * take ids of existing skills, enemies or assets. It doesn't change the project: the caller passes
 * the record to appendEntry to add it. Because defaults are read at the time of the call, the same
 * list can give different references later.
 */
import { ActorSchema } from "../model/actors";
import type { ProjectBundle } from "../model/bundle";
import type { Database } from "../model/database";
import { EnemySchema } from "../model/enemies";
import { ItemSchema } from "../model/items";
import { createId } from "../model/record-ids";
import { SkillSchema } from "../model/skills";
import { NO_EFFECT } from "../model/status-effects";
import { defaultStatGrowth, defaultStats } from "./starting-stats";

/** A list of the database. Each one contains one kind of record. */
export type DatabaseList = Exclude<keyof Database, "schemaVersion">;
/**
 * Derived from the database's own type, so a list name and its record can't be mismatched in the
 * functions below.
 */
export type RecordOf<List extends DatabaseList> = Database[List][number];

/**
 * The fallback is an id and not undefined, so callers can always build a list with one skill.
 */
const firstSkillId = ({ database }: ProjectBundle) => database.skills[0]?.id ?? "skill-missing";

/**
 * A new enemy gets the skills of the first enemy. The project's first skill is only a fallback: it belongs to the
 * hero, so it may be too strong.
 */
function enemySkillIds(bundle: ProjectBundle): string[] {
  // Covers a project without enemies as well as a first enemy without skills. The list is copied,
  // so that editing the new enemy doesn't change the first one.
  const fought = bundle.database.enemies[0]?.skillIds ?? [];
  return fought.length > 0 ? [...fought] : [firstSkillId(bundle)];
}

/** The sprite sheet of a new battle animation, so that it can be played immediately. */
function effectSheetId({ assets }: ProjectBundle): string {
  // An asset marked as an effect is preferred, wherever it is in the list. Only if there is none
  // does the first asset in the animations category count.
  const sheet =
    assets.find(({ metadata }) => metadata.role === "effect") ??
    assets.find(({ category }) => category === "animations");
  return sheet?.id ?? "";
}

/**
 * The mapped type requires a factory for each list, so a new list in the database doesn't compile
 * until it has one here. These are functions and not finished records, because each call needs new
 * ids and its own nested lists and tables.
 */
const NEW_RECORDS: { [List in DatabaseList]: (bundle: ProjectBundle) => RecordOf<List> } = {
  // The schema fills in fields that aren't given here, such as the experience curve. The default
  // stats and growth are spread into new objects, so that editing an actor leaves the shared
  // defaults alone.
  actors: (bundle) =>
    ActorSchema.parse({
      id: createId("actor"),
      name: "New Actor",
      color: "#55bcd6",
      startingLevel: 1,
      maximumLevel: 99,
      stats: { ...defaultStats },
      statGrowth: { ...defaultStatGrowth },
      skillIds: [firstSkillId(bundle)],
      controllable: true,
      partyBehavior: "balanced",
    }),
  // The HP and MP must come after the spread, or the defaults would replace them. The single rule
  // has its own id and makes the enemy approach under the condition "always".
  enemies: (bundle) =>
    EnemySchema.parse({
      id: createId("enemy"),
      name: "New Enemy",
      color: "#d6655a",
      level: 1,
      stats: { ...defaultStats, maxHp: 50, maxMp: 0 },
      skillIds: enemySkillIds(bundle),
      detectionRange: 100,
      returnRange: 220,
      experienceReward: 10,
      currencyReward: 5,
      dropItemIds: [],
      behavior: [
        {
          id: createId("rule"),
          priority: 1,
          condition: "always",
          threshold: 0,
          action: "approach",
          cooldownMs: 0,
          enabled: true,
        },
      ],
      boss: false,
    }),
  // No schema fills in fields here, so each required one must be written out. Without enemies, the
  // troop still gets one member, with an empty enemy id.
  troops: ({ database }) => ({
    schemaVersion: 1,
    id: createId("troop"),
    name: "New Troop",
    members: [{ enemyId: database.enemies[0]?.id ?? "", x: 0, y: 0 }],
    tags: [],
  }),
  skills: () =>
    SkillSchema.parse({
      id: createId("skill"),
      name: "New Skill",
      category: "skill",
      resourceCost: 0,
      cooldownMs: 500,
      castTimeMs: 0,
      recoveryMs: 200,
      range: 28,
      target: "nearest-enemy",
      element: "physical",
      basePower: 10,
      attackScaling: 1,
      defenseScaling: 0.5,
      canCritical: true,
      knockback: 8,
      hitstunMs: 150,
      hitbox: { shape: "rectangle", x: 8, y: -8, width: 24, height: 16 },
      statusEffectIds: [],
    }),
  items: () =>
    ItemSchema.parse({
      id: createId("item"),
      name: "New Item",
      category: "consumable",
      price: 0,
      maximumStack: 99,
      sellable: true,
      consumable: true,
      hpRecovery: 0,
      mpRecovery: 0,
    }),
  // NO_EFFECT is spread last, so a field that it shares with the lines above would take its value
  // from there.
  statusEffects: () => ({
    id: createId("state"),
    name: "New Status",
    description: "",
    durationMs: 5000,
    maximumStacks: 1,
    ...NO_EFFECT,
  }),
  // Starts with one frame that already has a sheet, if the project has a suitable one.
  battleAnimations: (bundle) => ({
    id: createId("battle-animation"),
    name: "New Battle Animation",
    description: "",
    anchor: "target",
    frames: [newAnimationFrame(effectSheetId(bundle))],
    tags: [],
  }),
  elements: () => ({ id: createId("element"), name: "New Element", key: "new-element", color: "#d8d3c6" }),
  // The first position is the origin, and the other two mirror each other: 0.6 to either side at
  // the same y.
  formations: () => ({
    id: createId("formation"),
    name: "New Formation",
    offsets: [
      { x: 0, y: 0 },
      { x: -0.6, y: 0.7 },
      { x: 0.6, y: 0.7 },
    ],
  }),
  // The objective has a placeholder target, so validation reports an error until the author
  // chooses a real one.
  quests: () => ({
    id: createId("quest"),
    name: "New Quest",
    description: "",
    category: "General",
    prerequisiteQuestIds: [],
    objectives: [newObjective("Complete the objective")],
    rewardExperience: 0,
    rewardCurrency: 0,
    rewardItemIds: [],
    repeatable: false,
  }),
  switches: () => ({ id: createId("switch"), name: "New Switch", defaultValue: false, description: "" }),
  // The default value has to fit the type: 0 for a number.
  variables: () => ({
    id: createId("variable"),
    name: "New Variable",
    type: "number",
    defaultValue: 0,
    description: "",
  }),
};

/**
 * Returns a new object with its own events list on each call, so frames can be edited
 * independently.
 */
export function newAnimationFrame(assetId: string): RecordOf<"battleAnimations">["frames"][number] {
  return {
    assetId,
    frameIndex: 0,
    durationMs: 60,
    offsetX: 0,
    offsetY: 0,
    scale: 1,
    rotation: 0,
    opacity: 1,
    events: [],
  };
}

/** The target of a new objective, until the author chooses one. */
export const UNCHOSEN_TARGET = "event-id";

/**
 * The target fits the type "activate-event" only in form. If the type changes, the target has to
 * be chosen for that type too.
 */
export function newObjective(description: string): RecordOf<"quests">["objectives"][number] {
  return {
    id: createId("objective"),
    description,
    type: "activate-event",
    targetId: UNCHOSEN_TARGET,
    requiredAmount: 1,
    optional: false,
    hidden: false,
  };
}

/** Creates a new record for a list, with defaults. */
export function createEntry<List extends DatabaseList>(
  category: List,
  bundle: ProjectBundle,
): RecordOf<List> {
  // The key and the result share the type parameter, so createEntry("enemies", bundle) is typed as
  // an enemy without a cast.
  return NEW_RECORDS[category](bundle);
}

/** Adds the record itself, not a copy, to the end of its list. */
export function appendEntry<List extends DatabaseList>(
  { database }: ProjectBundle,
  category: List,
  entry: RecordOf<List>,
): void {
  // TypeScript can't connect the list with the entry while the list's name is generic. The cast
  // states what the signature already ensures for a single list name.
  (database[category] as RecordOf<List>[]).push(entry);
}
