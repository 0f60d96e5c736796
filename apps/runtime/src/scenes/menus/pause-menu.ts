import { ownValue } from "@halvane/shared/model/own-value";
import { levelOf } from "../../core/actor-progress";
import { t } from "../../core/runtime-text";
import { createPauseMenu, type PauseEntry } from "../../ui/menus/pause-menu";
import { nameOf, statsOf } from "../actors";
import type { GameScene } from "../game-scene";
import { SAVING_IS_FORBIDDEN } from "../save-slots";
import { hasUnsavedProgress } from "../unsaved-progress";
import { openEquip, openSkills, openStatus } from "./character-screens";
import { openInventory, openOptions, openQuestLog, openSaveLoad } from "./game-screens";
import { pushScreen } from "./push-screen";

/**
 * Opens the pause menu, except during events and battles, while a battle is loading, or if an event has disabled the
 * menu.
 */
export function askForPauseMenu(scene: GameScene): void {
  const { world, menus, state, waits } = scene;
  if (!scene.hasBeenSeen || menus.depth > 0 || waits.size > 0) return;
  if (world.busy || world.combat || world.battleMode) return;
  if (state.menuEnabled !== false) openPauseMenu(scene);
}

export function openPauseMenu(scene: GameScene): void {
  if (scene.menus.isOpen("pause")) return;
  void scene.pluginHooks.fire("menu-open");
  pushScreen(
    scene,
    createPauseMenu({ summary: () => partySummary(scene), entries: pauseEntries(scene) }),
    "pause",
  );
}

function pauseEntries(scene: GameScene): PauseEntry[] {
  const save: PauseEntry = { id: "save", label: t("game.pause.save", "Save") };
  if (scene.state.saveEnabled === false) save.unavailableReason = SAVING_IS_FORBIDDEN;
  else save.onSelect = () => openSaveLoad(scene, "save");
  return [
    { id: "items", label: t("game.pause.items", "Items"), onSelect: () => openInventory(scene) },
    { id: "equip", label: t("game.pause.equip", "Equip"), onSelect: () => openEquip(scene) },
    { id: "status", label: t("game.pause.status", "Status"), onSelect: () => openStatus(scene) },
    { id: "skills", label: t("game.pause.skills", "Skills"), onSelect: () => openSkills(scene) },
    { id: "quests", label: t("game.pause.quests", "Quests"), onSelect: () => openQuestLog(scene) },
    save,
    { id: "load", label: t("game.pause.load", "Load"), onSelect: () => openSaveLoad(scene, "load") },
    { id: "options", label: t("game.pause.options", "Options"), onSelect: () => openOptions(scene) },
    {
      id: "title",
      label: t("game.pause.returnToTitle", "Return to Title"),
      onSelect: () => (hasUnsavedProgress(scene) ? askBeforeTitle(scene) : returnToTitle(scene)),
    },
  ];
}

function returnToTitle(scene: GameScene): void {
  scene.menus.closeAll();
  scene.dependencies.onReturnToTitle?.();
}

/**
 * Makes the browser ask before the player leaves the page with unsaved progress. Desktop games don't ask, because the
 * question would keep their window from closing.
 */
export function askBeforePageIsLeft(scene: GameScene): void {
  const ask = (event: BeforeUnloadEvent) => {
    if (!hasUnsavedProgress(scene) || location.protocol === "file:") return;
    event.preventDefault();
    // Firefox aborts the running script when the player leaves the page, which would stop the game's loop if the
    // player stays.
    const { loop } = scene.game;
    loop.sleep();
    setTimeout(() => loop.wake());
  };
  window.addEventListener("beforeunload", ask);
  scene.onEnd(() => window.removeEventListener("beforeunload", ask));
}

function askBeforeTitle(scene: GameScene): void {
  const question = createPauseMenu({
    question: { id: "return-to-title", title: t("game.pause.titleQuestion", "Return to Title?") },
    summary: () => t("game.pause.unsavedIsLost", "Unsaved progress is lost."),
    entries: [
      {
        id: "stay",
        label: t("game.pause.keepPlaying", "Keep playing"),
        onSelect: () => scene.menus.closeAll(),
      },
      {
        id: "leave",
        label: t("game.pause.returnToTitle", "Return to Title"),
        onSelect: () => returnToTitle(scene),
      },
    ],
  });
  pushScreen(scene, question, "custom");
}

export function partySummary(scene: GameScene): string {
  const { state, records } = scene;
  return state.partyActorIds
    .flatMap((actorId) => records.actors.get(actorId) ?? [])
    .map((actor) => {
      const { maxHp } = statsOf(scene, actor);
      const member = t("game.pause.partyMember", "{name} Lv{level} {hp}/{maxHp} HP", {
        name: nameOf(scene, actor),
        level: levelOf(state, actor),
        hp: Math.round(ownValue(state.actorHp, actor.id) ?? maxHp),
        maxHp,
      });
      // Lines only break between members, after the dot.
      return member.replaceAll(" ", "\u00a0");
    })
    .join("\u00a0\u00a0·  ");
}

/** Pauses the game behind a menu. Buffered key presses are dropped. */
export function applyMenuPause(scene: GameScene, paused: boolean): void {
  if (scene.menuPaused === paused) return;
  scene.menuPaused = paused;
  scene.actionQueue.clear();
  scene.anims.globalTimeScale = paused ? 0 : 1;
  if (paused) {
    scene.movement.halt();
    scene.physics.world.pause();
  } else {
    scene.physics.world.resume();
  }
}
