import { ownValue } from "@halvane/shared/model/own-value";
import { placeAt } from "../core/cell-under";
import type { EntitySprite } from "../core/game-world";
import { t } from "../core/runtime-text";
import { keyLetters } from "../input/key-letters";
import type { StandingHero } from "../ui/covered-hero";
import type { HudBindingSource } from "../ui/hud-bindings";
import { currentActor, nameOf, statsOf, statusesOf } from "./actors";
import { debugWarnings, drawDebugOverlay, showDebugOverlay } from "./debug-overlay";
import { headOf } from "./figures/figure-extras";
import type { GameScene } from "./game-scene";
import { currentMap } from "./places";

const FLEE_MARKS = 10;
/** Reused in every frame. */
const heroOnScreen: StandingHero = { x: 0, feetY: 0, height: 0 };

export function createHud(scene: GameScene): void {
  const { bundle, debug } = scene.dependencies;
  scene.hud.create(scene.ui.root, bundle, scene.layers.pins, () => hudBindingSource(scene), debug);
  scene.onEnd(() => scene.hud.destroy());
  setDebugVisible(scene, debug);
}

export function hudBindingSource(scene: GameScene): HudBindingSource {
  const { records, state, bundle } = scene;
  const actor = records.actors.get(state.controlledActorId) ?? bundle.database.actors[0];
  if (!actor) return { actorName: "", hp: 0, maxHp: 0, mp: 0, maxMp: 0, currency: state.currency };
  const { maxHp, maxMp } = statsOf(scene, actor);
  return {
    actorName: nameOf(scene, actor),
    hp: ownValue(state.actorHp, actor.id) ?? maxHp,
    maxHp,
    mp: ownValue(state.actorMp, actor.id) ?? maxMp,
    maxMp,
    currency: state.currency,
  };
}

/** Updates the HUD at the end of every frame, and immediately after its values have changed. */
export function updateHud(scene: GameScene): void {
  const battlePrompt = battlePromptOf(scene);
  const { player } = scene.world;
  const debug = scene.debugVisible && player ? debugLines(scene, player) : undefined;
  scene.hud.update({
    status: scene.hud.layoutId ? "" : statusLines(scene),
    ...(battlePrompt && { battlePrompt }),
    ...(debug && { debug }),
  });
  // Hides the HUD behind pictures that fill the screen, such as those of an opening.
  scene.hud.setOpacity(scene.layers.pictures.seenOfGame);
  scene.hud.hideBelow(scene.ui.heightAboveDialogue);
  if (player) showCoveredHero(scene, player);
  drawDebugOverlay(scene);
}

function showCoveredHero(scene: GameScene, hero: EntitySprite): void {
  const { worldView, zoom } = scene.cameras.main;
  heroOnScreen.x = (hero.x - worldView.x) * zoom;
  heroOnScreen.feetY = (hero.y - worldView.y) * zoom;
  heroOnScreen.height = (hero.y - headOf(scene, hero).y) * zoom;
  scene.hud.showHero(heroOnScreen);
  scene.ui.showHero(heroOnScreen, scene.scale.gameSize);
}

export function setDebugVisible(scene: GameScene, visible: boolean): void {
  scene.debugVisible = visible;
  scene.hud.setDebugVisible(visible);
  showDebugOverlay(scene, visible);
}

function statusLines(scene: GameScene): string {
  const { actorName: name, hp, maxHp, mp, maxMp } = hudBindingSource(scene);
  const vitals = { name, hp: Math.ceil(hp), maxHp, mp, maxMp };
  const names = statusesOf(scene, currentActor(scene))
    .map(({ id }) => scene.records.statusEffects.get(id)?.name ?? id)
    .join(", ");
  return [
    scene.world.combat
      ? t("game.hud.vitalsInCombat", "{name}  HP {hp}/{maxHp}  MP {mp}/{maxMp} • COMBAT", vitals)
      : t("game.hud.vitals", "{name}  HP {hp}/{maxHp}  MP {mp}/{maxMp}", vitals),
    ...(names ? [t("game.hud.statuses", "Status: {names}", { names })] : []),
    t(
      "game.hud.controls",
      "Move {move}/Arrows · Shift run · Space attack · {ranged} ranged · {dodge} dodge · {guard} guard · Tab switch",
      {
        move: keyLetters("KeyW", "KeyA", "KeyS", "KeyD"),
        ranged: keyLetters("KeyQ"),
        dodge: keyLetters("KeyR"),
        guard: keyLetters("KeyF"),
      },
    ),
  ].join("\n");
}

/** The text about fleeing: the key to hold, the progress, or that there is no escape. */
function battlePromptOf({ world, battle, layers }: GameScene): string | undefined {
  if (!world.combat || world.finishingBattle || layers.transitions.active) return undefined;
  if (!world.battleEscapable) return t("game.battle.noEscape", "No escape");
  const progress = battle.escapeHoldProgress();
  if (progress > 0) {
    const filled = Math.round(progress * FLEE_MARKS);
    const bar = "▮".repeat(filled) + "▯".repeat(FLEE_MARKS - filled);
    return t("game.battle.fleeing", "Fleeing {bar}", { bar });
  }
  return world.gamepad
    ? t("game.battle.holdPadToFlee", "Hold R3 (right stick click) to flee")
    : t("game.battle.holdToFlee", "Hold {key} to flee", { key: keyLetters("KeyX") });
}

/** Debug lines for the author: the player's position, problems with attacks, and the followers' decisions. */
function debugLines(scene: GameScene, player: EntitySprite): string {
  const { state, game, partyAi } = scene;
  const { x, y } = placeAt(currentMap(scene), player);
  const fps = Math.round(game.loop.actualFps);
  const animation = player.anims.currentAnim?.key ?? "static";
  return [
    `Map ${state.currentMapId} · x ${x.toFixed(1)} y ${y.toFixed(1)} · FPS ${fps} · ${animation}`,
    ...debugWarnings(scene),
    ...partyAi.debugLines(),
  ].join("\n");
}
