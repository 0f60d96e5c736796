import type { EventHost } from "@halvane/shared/events/host";
import { initializeActorProgress, updatePartyLevels } from "../../core/actor-progress";
import { t } from "../../core/runtime-text";
import { nameOf } from "../actors";
import { forceSkill } from "../battle/player-actions";
import type { GameScene } from "../game-scene";
import { updateHud } from "../hud";
import { createFollowers, rebuildPlayer } from "../spawning";
import { refillVitals } from "../vitals";
import { actorsOf } from "./actor-commands";

type PartyCommands = Pick<
  Required<EventHost>,
  "changeName" | "changeActorGraphic" | "removeActor" | "onActorAdded" | "forceAction"
>;

/** Who belongs to the party, and how its members are called and look. */
export function partyCommands(scene: GameScene): PartyCommands {
  const { state, records, world } = scene;
  return {
    changeName(actorId, name) {
      state.actorNames[actorId] = name;
      updateHud(scene);
    },
    changeActorGraphic(actorId, spriteAssetId, portraitAssetId) {
      if (portraitAssetId) state.actorPortraitAssetIds[actorId] = portraitAssetId;
      if (!spriteAssetId) return;
      state.actorSpriteAssetIds[actorId] = spriteAssetId;
      rebuildPlayer(scene);
      createFollowers(scene);
      updateHud(scene);
    },
    removeActor(actorId) {
      const remaining = state.partyActorIds.filter((memberId) => memberId !== actorId);
      const [first] = remaining;
      if (!first || remaining.length === state.partyActorIds.length) return;
      state.partyActorIds = remaining;
      if (state.controlledActorId === actorId) {
        state.controlledActorId = first;
        world.controlledActorId = first;
        rebuildPlayer(scene);
        scene.battle.changeLeader();
      }
      createFollowers(scene);
      updateHud(scene);
    },
    onActorAdded(actorId) {
      const actor = records.actors.get(actorId);
      if (!actor) return;
      initializeActorProgress(scene.bundle, state, actor);
      updatePartyLevels(state);
      refillVitals(scene, actor);
      scene.ui.showToast(
        t("game.party.joined", "{name} joined the party!", { name: nameOf(scene, actor) }),
        "success",
      );
      createFollowers(scene);
    },
    async forceAction(target, skillId) {
      const [actor] = actorsOf(scene, target);
      if (actor) await forceSkill(scene, actor, skillId);
    },
  };
}
