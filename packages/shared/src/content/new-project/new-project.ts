/*
 * Turns the author's options into a complete project bundle. createProjectBundle validates the
 * options, builds the base that all templates share, adds the starter library if the template asks
 * for it, renews the art, and installs a genre pack last if one was chosen. The library step
 * returns a copy, while the art step changes the bundle it gets, so each step must work on the
 * result of the one before. The ids written here and in the first map refer to each other.
 */
import type { ProjectBundle } from "../../model/bundle";
import type { Database } from "../../model/database";
import { DEFAULT_ELEMENTS } from "../../model/elements";
import { ENGINE_VERSION, PROJECT_SCHEMA_VERSION } from "../../model/engine";
import { DEFAULT_DAY_NIGHT_STOPS, DEFAULT_EQUIP_SLOTS, type ProjectManifest } from "../../model/manifest";
import { type ProjectCreationOptions, ProjectCreationOptionsSchema } from "../../model/project-options";
import { createId } from "../../model/record-ids";
import { installGenrePack } from "../packs/install-pack";
import { findGenrePack } from "../packs/registry";
import { starterBattleAnimations } from "../starter/figures/battle-animations/starter-battle-animations";
import { createBattleHud } from "./battle-hud";
import { createDefaultTileset } from "./default-tileset";
import { createFirstMap } from "./first-map";
import { applyRenaissanceArt } from "./renew-art";
import { installStarterVisualLibrary } from "./starter-library";
import {
  createStarterActor,
  createStarterCommonEvent,
  createStarterEnemy,
  createStarterFormation,
  createStarterItem,
  createStarterQuest,
  createStarterSkill,
  createStarterStatusEffect,
  createStarterSwitch,
  createStarterVariable,
} from "./starter-records";

/**
 * Combines the author's options with fixed defaults. The starting map id is the one that
 * createFirstMap gives its map, and (5, 10) lies on the path painted there, so change these
 * together.
 */
function createManifest(options: ProjectCreationOptions): ProjectManifest {
  // Read once, so that a new project has exactly the same creation and modification time.
  const now = new Date().toISOString();
  return {
    schemaVersion: PROJECT_SCHEMA_VERSION,
    engineVersion: ENGINE_VERSION,
    id: createId("project"),
    projectName: options.projectName,
    gameTitle: options.gameTitle,
    developer: options.developer,
    gameVersion: "0.1.0",
    defaultLanguage: options.defaultLanguage,
    createdAt: now,
    modifiedAt: now,
    settings: {
      display: {
        resolution: options.resolution,
        pixelPerfect: options.pixelPerfect,
        integerScaling: options.integerScaling,
        scalingMode: options.scalingMode,
        fullscreenMode: options.fullscreenMode,
        preserveAspectRatio: true,
        letterbox: true,
        backgroundColor: "#10151f",
        dayNight: {
          enabled: false,
          dayLengthSeconds: 600,
          startTime: 0.35,
          stops: structuredClone(DEFAULT_DAY_NIGHT_STOPS),
        },
        mapTransition: { style: "fade", durationMs: 280, color: "#000000" },
        battleTransition: { style: "iris", durationMs: 280, color: "#000000" },
      },
      gameplay: {
        movementMode: options.movementMode,
        combatMode: options.combatMode,
        partyMode: options.partyMode,
        maxActiveParty: options.maxActiveParty,
        maxReserveParty: options.maxReserveParty,
        characterSwitching: options.partyMode === "party",
        switchingCooldownMs: 1000,
        reserveExperienceRate: 0.5,
        maximumSimultaneousAttackers: 2,
        parryWindowMs: 220,
        counterWindowMs: 1200,
        counterDamageMultiplier: 1.75,
      },
      accessibility: {
        textSpeed: 45,
        screenShake: 0.8,
        flashIntensity: 0.8,
        uiScale: 1,
        highContrast: false,
        instantText: false,
      },
      startingMapId: "map-start",
      startingPosition: { x: 5, y: 10 },
      startingActorId: "actor-hero",
      autosaveIntervalSeconds: 60,
      saveSlots: 8,
      equipSlots: structuredClone(DEFAULT_EQUIP_SLOTS),
    },
  };
}

/**
 * Only the actor depends on an option, the party mode. The elements are copied one by one, so that
 * editing a project's element doesn't change the shared defaults.
 */
function createDatabase(options: ProjectCreationOptions): Database {
  return {
    schemaVersion: PROJECT_SCHEMA_VERSION,
    actors: [createStarterActor(options.partyMode)],
    enemies: [createStarterEnemy()],
    troops: [],
    skills: [createStarterSkill()],
    items: [createStarterItem()],
    statusEffects: [createStarterStatusEffect()],
    elements: DEFAULT_ELEMENTS.map((element) => ({ ...element })),
    formations: [createStarterFormation()],
    battleAnimations: starterBattleAnimations(),
    quests: [createStarterQuest()],
    switches: [createStarterSwitch()],
    variables: [createStarterVariable()],
  };
}

/** The parts that every new project has, whatever its template. */
function createBaseBundle(options: ProjectCreationOptions): ProjectBundle {
  // A test compares the order of the fields with that of the schema, so put a new field where the
  // schema has it. The combat mode goes into both the settings and the first map's encounter,
  // which therefore agree.
  return {
    manifest: createManifest(options),
    maps: [createFirstMap(options.combatMode)],
    tilesets: [createDefaultTileset()],
    assets: [],
    animations: [],
    mapStamps: [],
    database: createDatabase(options),
    commonEvents: [createStarterCommonEvent()],
    gui: [createBattleHud(options.resolution)],
    audio: [],
    plugins: [],
    locales: {},
  };
}

/** Creates a new project from the author's options. Throws the schema's error if an option is invalid. */
export function createProjectBundle(options: unknown): ProjectBundle {
  // Everything below uses the parsed options, not the raw ones; parsing also trims the names, so "
  // Lantern " becomes "Lantern".
  const choices = ProjectCreationOptionsSchema.parse(options);
  const themed = choices.template === "themed-starter-assets";
  // Only these two templates change what is built here. The others give the same content as
  // "blank".
  const withStarterLibrary = themed || choices.template === "starter-assets";

  const base = createBaseBundle(choices);
  // The library works on a copy and leaves `base` as it was, so only the returned bundle has the
  // new records.
  const bundle = withStarterLibrary ? installStarterVisualLibrary(base, themed) : base;

  const pack = choices.genrePackId ? findGenrePack(choices.genrePackId) : undefined;
  // Covers both no pack and an id that isn't found. Maps are repainted only together with the
  // starter library, whose tilesets the repainting needs.
  if (!pack) return applyRenaissanceArt(bundle, withStarterLibrary);
  // The art is renewed before the pack goes in, so the pack's own records don't pass through that
  // step. The maps aren't repainted here, because the pack is asked to make the starting point.
  return installGenrePack(applyRenaissanceArt(bundle, false), pack, {
    applyTheme: true,
    makeStartingPoint: true,
  }).bundle;
}
