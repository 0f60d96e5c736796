import type { EnemyTroop } from "@halvane/shared/model/troops";
import { failureText } from "../../core/failure-text";
import type { BattleMode, BattleOutcome } from "../../core/game-world";
import { resolveMusicTrackPlan } from "../../sound/music-plan";
import type { GameScene } from "../game-scene";
import { currentMap } from "../places";

const ARENA_LIGHTING = {
  ambientColor: "#000000",
  ambientOpacity: 0,
  darkness: 0,
  playerLightRadius: 0,
  playerLightColor: "#ffffff",
  followTimeOfDay: false,
};

/** Every battle begins and ends here. A lost one never returns: the game-over panel takes over. */
export async function runBattle(
  scene: GameScene,
  sourceId: string,
  enemyIds: readonly string[],
  mode: BattleMode,
  troop?: EnemyTroop,
): Promise<BattleOutcome> {
  await scene.pluginHooks.fire("battle-start");
  try {
    return await scene.battle.start(sourceId, enemyIds, mode, troop);
  } finally {
    void scene.pluginHooks.fire("battle-end");
  }
}

export async function startTroopBattle(scene: GameScene, troop: EnemyTroop): Promise<void> {
  const ofMap = currentMap(scene).combatMode;
  const mode = ofMap === "inherit" ? scene.bundle.manifest.settings.gameplay.combatMode : ofMap;
  const enemyIds = troop.members.map(({ enemyId }) => enemyId);
  try {
    await runBattle(scene, `encounter:${troop.id}`, enemyIds, mode, troop);
  } catch (error) {
    scene.ui.showToast(failureText(error), "error");
  }
}

export function showArenaBackdrop(
  scene: GameScene,
  assetId: string | undefined,
  width: number,
  height: number,
): void {
  scene.roofFading?.clear();
  scene.roofFading = undefined;
  scene.layers.parallax.clear();
  scene.layers.mapRenderer.showBattleBackground(assetId, width, height);
  scene.layers.lighting.setMap(ARENA_LIGHTING);
}

/** The map's own track plays on when neither troop nor map names one. */
export function startBattleMusic(scene: GameScene, troop?: EnemyTroop): void {
  const assetId = troop?.battleMusicAssetId ?? currentMap(scene).battleMusicAssetId;
  if (assetId) scene.world.audio?.startBattleMusic(resolveMusicTrackPlan(scene.bundle, assetId));
}
