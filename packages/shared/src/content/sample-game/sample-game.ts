/*
 * Assembles the sample game's project bundle. It starts from an ordinary new project, replaces the
 * maps, art, database, screens and sound with the sample's own, and then runs two finishing steps
 * over the result. Content comes from factory functions or from clones of shared constants, so
 * changing one bundle leaves the next untouched.
 */
import type { ProjectBundle } from "../../model/bundle";
import type { CommonEvent } from "../../model/common-events";
import { createProjectBundle } from "../new-project/new-project";
import { applyRenaissanceArt } from "../new-project/renew-art";
import { STARTER_AUDIO_ASSETS } from "../starter/audio/starter-audio";
import { createStarterAnimationClips } from "../starter/figures/starter-clips";
import {
  createProductionPackAssets,
  createProductionPackClips,
  STARTER_VISUAL_ASSETS,
} from "../starter/pictures/renaissance-art";
import { STARTER_VISUAL_THEME } from "../starter/pictures/visual-theme";
import { createStarterMapStamps } from "../starter/tilesets/starter-stamps";
import { createStarterTilesets } from "../starter/tilesets/starter-tilesets";
import { createSampleDatabase } from "./database";
import { authorCastParticleEvents, authorEnemyProjectileEvents } from "./frame-events";
import { createSampleAssets, createSampleClips } from "./furnishings/pictures";
import { createSampleMaps, SAMPLE_RECIPES } from "./maps/places";
import { relocateVillageEvents } from "./maps/village-cells";
import { createSampleProjectOptions } from "./sample-options";
import { createSampleScreens } from "./screens";
import { createSampleAudio } from "./sound";
import { playsSound, tells } from "./writing/commands";

/**
 * Both are manual, so they run only when something calls them by id.
 */
const createCommonEvents = (): CommonEvent[] => [
  {
    id: "common-healing-point",
    name: "Healing Point",
    trigger: "manual",
    commands: [{ type: "restoreParty" }, tells("Everybody is whole again, and a little surprised.")],
  },
  {
    id: "common-door-transition",
    name: "Door Transition",
    trigger: "manual",
    commands: [playsSound("door", 0.8), { type: "wait", durationMs: 120 }],
  },
];

function createClips() {
  const clips = [...createStarterAnimationClips(), ...createProductionPackClips(), ...createSampleClips()];
  // This call and the next return nothing that is used here: they work by changing the clips in
  // the array. They need the combined list, so they come after all three sources are joined.
  authorEnemyProjectileEvents(clips);
  authorCastParticleEvents(clips);
  return clips;
}

/** Creates "Tobble vs. Zombies", a small complete game for playing and learning. Each call creates a new copy. */
export function createSampleProjectBundle(): ProjectBundle {
  const base = createProjectBundle(createSampleProjectOptions());
  const { settings } = base.manifest;
  // Later keys win over the spread base. The nested spreads keep the other manifest and gameplay
  // settings, which a plain replacement would drop. The starting cell must be walkable and free of
  // events, which the tests check.
  const bundle: ProjectBundle = {
    ...base,
    manifest: {
      ...base.manifest,
      settings: {
        ...settings,
        gameplay: { ...settings.gameplay, formationId: "formation-column" },
        startingMapId: "map-village",
        startingPosition: { x: 20, y: 18 },
        startingActorId: "actor-tobble",
      },
    },
    maps: createSampleMaps(),
    tilesets: createStarterTilesets(),
    assets: [
      ...structuredClone([...STARTER_VISUAL_ASSETS, ...STARTER_AUDIO_ASSETS]),
      ...createProductionPackAssets(),
      ...createSampleAssets(),
    ],
    animations: createClips(),
    mapStamps: createStarterMapStamps(),
    visualTheme: structuredClone(STARTER_VISUAL_THEME),
    database: createSampleDatabase(),
    commonEvents: createCommonEvents(),
    gui: createSampleScreens(),
    audio: createSampleAudio(),
  };
  // Moves events inside the bundle itself, so it has to run before the bundle is handed to the art
  // step, whose return value is the finished project.
  relocateVillageEvents(bundle);
  return applyRenaissanceArt(bundle, true, SAMPLE_RECIPES);
}
