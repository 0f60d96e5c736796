/*
 * Sets up a battle for the benchmarks and keeps projectiles in the air while it runs. The
 * project's data is changed before the game is created from it. Once the runtime reports that it
 * is running, the followers join and the fight starts. The game's own loop is left asleep, so the
 * battle moves on when the caller steps it, and the projectiles are topped up between those steps.
 */
import { directionVector } from "@halvane/runtime/core/directions";
import { createHalvGame, type GameController } from "@halvane/runtime/create-game";
import type { GameScene } from "@halvane/runtime/scenes/game-scene";
import { createProjectBundle } from "@halvane/shared/content/new-project/new-project";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import { DEFAULT_PROJECT_OPTIONS } from "@halvane/shared/model/project-options";

const FOE = "enemy-crawler";
const SHOT_DIRECTIONS = ["north", "east", "south", "west"] as const;
/** The distance from which shots are fired. They reach the player after about a second. */
const SHOT_DISTANCE = 240;

/** Returns a transparent picture in the right size for each image. Movement and attacks don't depend on the pixels. */
function emptySheets(bundle: ProjectBundle): Record<string, string> {
  const drawing = document.createElement("canvas");
  const addresses = new Map<string, string>();
  const urls: Record<string, string> = {};
  for (const { id, type, metadata } of bundle.assets) {
    if (type !== "image") continue;
    const size = `${metadata.width ?? 32} ${metadata.height ?? 32}`;
    // Images of the same size share one picture, so each size is encoded once. Setting the
    // canvas's width or height also clears it.
    if (!addresses.has(size)) {
      drawing.width = metadata.width ?? 32;
      drawing.height = metadata.height ?? 32;
      addresses.set(size, drawing.toDataURL());
    }
    urls[id] = addresses.get(size)!;
  }
  return urls;
}

/** Starts a new project's game, and a battle on its first map in which neither side can be defeated. */
export async function startBattle(foes: number, followers: number): Promise<GameController> {
  const project = createProjectBundle({
    ...DEFAULT_PROJECT_OPTIONS,
    partyMode: "party",
    maxActiveParty: followers + 1,
    resolution: { width: 1280, height: 720 },
  });
  const { database, manifest } = project;
  const [hero] = database.actors;
  for (let index = 1; index <= followers; index += 1) {
    database.actors.push({ ...hero!, id: `actor-${index}`, partyBehavior: "aggressive" });
  }
  const toughStats = { maxHp: 999_999, attack: 0 };
  Object.assign(database.enemies[0]!.stats, toughStats);
  manifest.settings.gameplay.maximumSimultaneousAttackers = 12;
  // Only images stay in the bundle, so each asset left in it has an address from emptySheets.
  const bundle = { ...project, assets: project.assets.filter(({ type }) => type === "image") };
  const game = await new Promise<GameController>((resolve, reject) => {
    const controller = createHalvGame(document.body, bundle, {
      assetUrls: emptySheets(bundle),
      onFailure: reject,
    });
    const wait = setInterval(() => {
      if (document.body.dataset.runtimeStatus !== "running") return;
      clearInterval(wait);
      resolve(controller);
    }, 10);
  });
  game.game.loop.sleep();
  const scene = game.game.scene.getScene<GameScene>("GameScene");
  // Leaves out the first actor, the hero from whom the followers were copied.
  const members = database.actors.slice(1).map(({ id }) => ({ type: "addActor" as const, actorId: id }));
  await scene.eventSystem.runs.run({ id: "event-bench", name: "Joining" }, members);
  // Not awaited, because the caller steps the battle's frames after this function has returned.
  if (foes > 0) void scene.battle.start("bench", new Array<string>(foes).fill(FOE), "on-map");
  return game;
}

/** Fires new projectiles in place of those that have hit something or expired. */
export function keepShooting(scene: GameScene, shots: number): void {
  const { world, records } = scene;
  // Changes a copy, so the game's own record of the skill stays as it is. Walls on the way can't
  // stop these shots.
  const skill = { ...records.skills.get("skill-verdant-bow")!, projectileCollidesWithTerrain: false };
  // The loop ends only because spawn adds to world.projectiles at once. The current count also
  // picks the direction: with 5 projectiles, 5 % 4 = 1 gives east.
  while (world.projectiles.length < shots) {
    const index = world.projectiles.length;
    const direction = SHOT_DIRECTIONS[index % SHOT_DIRECTIONS.length]!;
    const { x, y } = directionVector(direction);
    // Starts the shot opposite to its direction, so that it flies towards the player: one going
    // east starts 240 pixels to the west. It arrives after 240 / 260 ≈ 0.9 seconds, within its
    // lifetime of 1.5 seconds.
    scene.shots.spawn({
      x: world.player!.x - x * SHOT_DISTANCE,
      y: world.player!.y - y * SHOT_DISTANCE,
      feet: world.player!,
      direction,
      assetId: "asset-projectile-arrow",
      skill,
      attackerId: world.controlledActorId,
      team: "party",
      speed: 260,
      lifetimeMs: 1500,
    });
  }
}
