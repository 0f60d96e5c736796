import { type Combatant, createCombatant } from "@halvane/shared/combat/combatants";
import { CombatSimulation } from "@halvane/shared/combat/simulation";
import { attackSlots, chooseTarget } from "@halvane/shared/combat/targeting";
import type { Actor } from "@halvane/shared/model/actors";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { Enemy } from "@halvane/shared/model/enemies";
import { ownValue } from "@halvane/shared/model/own-value";
import type { EnemyTroop } from "@halvane/shared/model/troops";
import type { QuestEvent } from "@halvane/shared/rules/quests";
import type { RandomSource } from "@halvane/shared/rules/random";
import type Phaser from "phaser";
import { actorStatuses, countDownStatuses, storeStatuses } from "../../core/actor-statuses";
import {
  type BattleMode,
  type BattleOutcome,
  beforeBattle,
  type EnemyVisual,
  type GameWorld,
  NO_PLAYER_ACTION,
  type ReturnPosition,
} from "../../core/game-world";
import { recordsOf } from "../../core/project-records";
import type { RuntimeState } from "../../core/runtime-state";
import { t } from "../../core/runtime-text";
import type { RuntimeUi } from "../../ui/runtime-ui";
import { totalDuration } from "../../visual/figures/clip-timing";
import { tipOver } from "../../visual/figures/lying-figure";
import { removeFigure } from "../../visual/figures/remove-figure";
import type { CombatFeedback, Hits, MapLookups, RecordLookups } from "../callbacks";
import type { FollowerSystem } from "../followers/follower-system";
import { enterArena } from "./arena";
import { collectSpoils, lastingStatuses, reviveFollowers } from "./battle-outcome";
import { EnemyAi } from "./enemy-ai";
import { createEnemyVisual } from "./enemy-creation";
import { enemyPlaces } from "./enemy-places";
import { separateEnemies } from "./enemy-separation";
import { EscapeAttempts } from "./escape-attempts";
import { awardExperience } from "./experience-awards";
import { type HiddenEvent, hideEvent, showEvent } from "./hidden-event";
import { PartyTargets } from "./party-targets";
import type { ProjectileSystem } from "./projectile-system";
import { showStatusDamage } from "./status-damage";

export interface BattleCallbacks extends RecordLookups, MapLookups, CombatFeedback, Hits {
  state: RuntimeState;
  bundle: ProjectBundle;
  ui: RuntimeUi;
  random: RandomSource;
  onStateChanged(state: RuntimeState): void;
  activePartyActorIds(): string[];
  reservePartyActorIds(): string[];
  levelOf(actor: Actor): number;
  /** Hides the map, shows the battle background and fixes the camera on it. */
  showArena(backgroundAssetId: string | undefined, width: number, height: number): void;
  battleTransition(phase: "close" | "open"): Promise<void>;
  /** Rebuilds the map around the player. */
  returnToMap(place: ReturnPosition): void;
  showGameOver(): void;
  grantItems(itemIds: readonly string[]): void;
  reportQuestEvent(event: QuestEvent): void;
  updateHud(): void;
  startBattleMusic(troop?: EnemyTroop): void;
  endBattleMusic(): void;
  /** Plays the first of these sounds that is loaded. */
  playFirstSfx(assetIds: readonly string[], volume: number): void;
  /** Shows the enemy's defeat, whatever caused it. */
  showEnemyDefeat(enemy: EnemyVisual): void;
  /** Shows the controlled member's defeat. Returns its animation, if there is one. */
  showPlayerDefeat(): AnimationClip | undefined;
}

export interface BattleServices {
  scene: Phaser.Scene;
  world: GameWorld;
  followers: FollowerSystem;
  projectiles: ProjectileSystem;
  callbacks: BattleCallbacks;
}

export type FinishedOutcome = BattleOutcome | "defeat";

/** A battle from its start until cleanup. After each `await`, check that it is still the current one. */
interface Battle {
  settle(outcome: BattleOutcome): void;
  hiddenSource?: HiddenEvent;
}

/** Delay before the battle ends, so that players see the last hit or the fall. */
const FINISH_DELAY_MS = { victory: 850, escape: 700, defeat: 700 } as const;
const FADING_MS = 250;

export class BattleSystem {
  readonly #fight: BattleServices;
  readonly #targets: PartyTargets;
  readonly #enemies: EnemyAi;
  readonly #escape: EscapeAttempts;
  #battle: Battle | undefined;

  constructor(fight: BattleServices) {
    const { scene, world, callbacks } = fight;
    this.#fight = fight;
    this.#targets = new PartyTargets(world, callbacks.state);
    this.#enemies = new EnemyAi(fight);
    this.#escape = new EscapeAttempts(scene, world, callbacks, () => this.beginFinish("escape"));
  }

  /** Resolves when the battle is won, escaped or abandoned. Never resolves after a defeat. */
  async start(
    sourceId: string,
    enemyIds: readonly string[],
    mode: BattleMode,
    troop?: EnemyTroop,
  ): Promise<BattleOutcome> {
    const world = this.#fight.world;
    if (world.battleMode) throw new Error("Another battle is already running.");
    if (!world.player) return "victory";
    // Throws if there is no controlled actor. Call it before the battle changes anything.
    this.#controlledActor();
    const { enemies } = recordsOf(this.#fight.callbacks.bundle);
    const definitions = enemyIds.flatMap((id) => enemies.get(id) ?? []);
    if (definitions.length === 0) {
      throw new Error(t("battle.error.noValidEnemies", "This encounter has no valid enemies."));
    }
    world.battleSourceEventId = sourceId;
    world.battleMode = mode;
    world.battleEscapable = !definitions.some(({ boss }) => boss);

    const battle: Battle = { settle: () => {} };
    const outcome = new Promise<BattleOutcome>((resolve) => {
      battle.settle = resolve;
    });
    this.#battle = battle;
    if (mode === "separate-arena") {
      const { x, y } = this.#fight.callbacks.state.playerPosition;
      const { currentMapId: mapId } = this.#fight.callbacks.state;
      world.returnPosition = { mapId, x, y, direction: world.playerDirection };
      if (!(await this.#closeScreen(battle))) return outcome;
      this.#begin(
        definitions,
        enterArena(this.#fight.scene, world, this.#fight.callbacks, definitions.length, troop),
      );
    } else {
      const map = this.#fight.callbacks.currentMap();
      world.fieldTop = map.tileHeight;
      battle.hiddenSource = hideEvent(world, sourceId);
      this.#begin(
        definitions,
        enemyPlaces(this.#fight.scene, world, map, battle.hiddenSource, definitions.length),
      );
    }
    this.#announce(mode, troop);
    return outcome;
  }

  /** Ends the battle early, because the player leaves the map or loads another game. */
  abandon(): void {
    const battle = this.#battle;
    if (!battle) return;
    this.#battle = undefined;
    this.#fight.world.returnPosition = undefined;
    this.#fight.world.battleSourceEventId = "";
    battle.settle("escape");
  }

  /** Replaces the leader after the player has switched to another party member. */
  changeLeader(): void {
    const { combat } = this.#fight.world;
    if (!combat) return;
    const [leader] = combat.combatants;
    if (leader) this.#keepVitals(leader);
    combat.combatants[0] = this.#createLeader();
  }

  updateEscapeHold(): void {
    this.#escape.update();
  }

  /** From 0 to 1. */
  escapeHoldProgress(): number {
    return this.#escape.holdProgress;
  }

  tryEscape(): void {
    this.#escape.attempt();
  }

  /** Adds threat, which makes the enemy prefer this party member. */
  addThreat(enemy: EnemyVisual, actorId: string, amount: number): void {
    if (amount <= 0) return;
    enemy.threat ??= new Map();
    enemy.threat.set(actorId, (enemy.threat.get(actorId) ?? 0) + amount);
  }

  /** Call this every frame. */
  update(deltaMs: number): void {
    const world = this.#fight.world;
    const { combat, player } = world;
    const leader = combat?.combatants[0];
    if (!combat || !leader || !player || world.finishingBattle) return;
    const { state, bundle } = this.#fight.callbacks;
    const { statuses } = leader;
    const second = Math.floor(combat.timeMs / 1000);
    combat.update(deltaMs);
    showStatusDamage(world, this.#fight.callbacks, Math.floor(combat.timeMs / 1000) > second);
    storeStatuses(state, leader.id, leader.statuses, statuses);
    for (const { actorId } of world.partyFollowers) countDownStatuses(bundle, state, actorId, deltaMs);

    // Enemies can also die without a hit, for example from poison.
    for (const enemy of world.enemyVisuals)
      if (!enemy.combatant.alive) this.#fight.callbacks.showEnemyDefeat(enemy);
    const living = this.#livingEnemies();
    const targets = this.#targets.update();
    for (const [index, enemy] of living.entries()) {
      enemy.flankIndex = index;
      const { x, y } = enemy.object;
      enemy.targetActorId = chooseTarget(x, y, targets.seenBy(enemy), enemy.targetActorId)?.id;
    }
    const { maximumSimultaneousAttackers } = this.#fight.callbacks.bundle.manifest.settings.gameplay;
    const attackers = attackSlots(
      living.map((enemy) => ({ id: enemy.combatant.id, distance: targets.distanceFrom(enemy) })),
      maximumSimultaneousAttackers,
    );
    for (const enemy of living) {
      if (!enemy.combatant.alive) continue;
      const mayAttack = attackers.has(enemy.combatant.id);
      this.#enemies.update(enemy, targets.of(enemy), { mayAttack, living: living.length, deltaMs });
    }
    separateEnemies(living);

    this.#keepVitals(leader);
    const { outcome } = combat;
    if (outcome !== "ongoing") this.beginFinish(outcome);
  }

  /** Ends the battle with this outcome. Later outcomes are ignored. */
  beginFinish(outcome: FinishedOutcome): void {
    const world = this.#fight.world;
    const battle = this.#battle;
    if (!battle || world.finishingBattle) return;
    world.finishingBattle = true;
    let delayMs: number = FINISH_DELAY_MS[outcome];
    if (outcome === "defeat") {
      const clip = this.#fall();
      const hitstopMs = Math.max(0, world.hitstopUntil - this.#fight.scene.time.now);
      if (clip) delayMs = Math.max(delayMs, totalDuration(clip) + hitstopMs);
    }
    if (outcome === "victory") this.#fadeFallen();
    this.#fight.scene.time.delayedCall(delayMs, () => void this.#finish(battle, outcome));
  }

  awardExperience(amount: number): void {
    awardExperience(this.#fight.callbacks, amount);
  }

  /** Resolves to false if the battle was abandoned while the screen closed. The screen then opens again. */
  async #closeScreen(battle: Battle): Promise<boolean> {
    await this.#fight.callbacks.battleTransition("close");
    if (this.#battle === battle) return true;
    void this.#fight.callbacks.battleTransition("open");
    return false;
  }

  #controlledActor(): Actor {
    const actor = this.#fight.callbacks.actorById(this.#fight.world.controlledActorId);
    if (!actor) throw new Error(t("battle.error.noControlledActor", "Controlled actor does not exist."));
    return actor;
  }

  #createLeader(): Combatant {
    const { state, nameOf, statsOf, bundle } = this.#fight.callbacks;
    const actor = this.#controlledActor();
    const { id, elementRates } = actor;
    const stats = statsOf(actor);
    const leader = createCombatant(id, nameOf(actor), "party", stats, elementRates);
    leader.hp = ownValue(state.actorHp, id) ?? stats.maxHp;
    leader.mp = ownValue(state.actorMp, id) ?? stats.maxMp;
    leader.statuses = actorStatuses(bundle, state, id);
    return leader;
  }

  #keepVitals({ id, hp, mp }: Combatant): void {
    const { actorHp, actorMp } = this.#fight.callbacks.state;
    actorHp[id] = hp;
    actorMp[id] = mp;
  }

  /**
   * Creates the fighters. Before an arena battle, this happens after the screen has closed, because until then the
   * player may switch characters or use an item.
   */
  #begin(definitions: readonly Enemy[], places: readonly { x: number; y: number }[]): void {
    const world = this.#fight.world;
    const leader = this.#createLeader();
    world.enemyVisuals = definitions.map((definition, index) =>
      createEnemyVisual(this.#fight.scene, world, this.#fight.callbacks, definition, index, places[index]!),
    );
    world.combat = new CombatSimulation([leader, ...world.enemyVisuals.map(({ combatant }) => combatant)]);
  }

  #announce(mode: BattleMode, troop: EnemyTroop | undefined): void {
    const { startBattleMusic, ui, battleTransition } = this.#fight.callbacks;
    startBattleMusic(troop);
    if (mode === "on-map") {
      ui.showToast(t("battle.start.onMap", "On-map battle started"), "info");
    } else {
      ui.showToast(t("battle.start.arena", "Arena battle started"), "info");
      void battleTransition("open");
    }
  }

  #livingEnemies(): EnemyVisual[] {
    return this.#fight.world.enemyVisuals.filter(({ combatant }) => combatant.alive);
  }

  #fadeFallen(): void {
    const targets = this.#fight.world.enemyVisuals.flatMap(({ object, shadow }) =>
      [object, shadow ?? []].flat(),
    );
    const { victory } = FINISH_DELAY_MS;
    this.#fight.scene.tweens.add({ targets, alpha: 0, delay: victory - FADING_MS, duration: FADING_MS });
  }

  /** Plays the controlled member's fall and cancels the player's actions. */
  #fall(): AnimationClip | undefined {
    const world = this.#fight.world;
    world.busy = true;
    world.gameOver = true;
    Object.assign(world, NO_PLAYER_ACTION);
    world.player?.setVelocity(0, 0);
    for (const enemy of this.#livingEnemies()) this.#enemies.rest(enemy);
    const clip = this.#fight.callbacks.showPlayerDefeat();
    if (!clip && world.player) tipOver(world.player);
    return clip;
  }

  async #finish(battle: Battle, outcome: FinishedOutcome): Promise<void> {
    const world = this.#fight.world;
    const callbacks = this.#fight.callbacks;
    if (this.#battle !== battle) return;
    // End the battle music here, because rebuilding the map doesn't change the music.
    callbacks.endBattleMusic();
    const shuttered = world.battleMode === "separate-arena" && outcome !== "defeat";
    callbacks.state.actorStatusEffectIds = lastingStatuses(callbacks.state, callbacks.bundle);
    if (shuttered && !(await this.#closeScreen(battle))) return;
    this.#battle = undefined;
    world.fledEventId = outcome === "escape" ? world.battleSourceEventId : undefined;
    const place = world.returnPosition;
    world.returnPosition = undefined;
    if (outcome === "victory") {
      this.awardExperience(collectSpoils(world, callbacks));
      reviveFollowers(world, callbacks.state);
    }
    if (outcome === "defeat") {
      callbacks.showGameOver();
    } else if (outcome === "victory" || place) {
      const { currentMapId: mapId, playerPosition } = callbacks.state;
      callbacks.returnToMap(place ?? { mapId, ...playerPosition, direction: world.playerDirection });
    }
    this.#clearField();
    if (outcome !== "defeat") {
      if (battle.hiddenSource) showEvent(world, battle.hiddenSource);
      battle.settle(outcome);
    }
    callbacks.updateHud();
    if (shuttered) void callbacks.battleTransition("open");
  }

  /**
   * Removes the remaining objects of the battle, because the map isn't rebuilt after a defeat or an escape on the
   * map. After a defeat, the enemies stay visible.
   */
  #clearField(): void {
    const world = this.#fight.world;
    if (!world.gameOver) {
      for (const { object, shadow } of world.enemyVisuals) removeFigure(world, object, shadow);
      world.enemyVisuals = [];
    }
    for (const { object } of world.projectiles) object.destroy();
    world.projectiles = [];
    for (const follower of world.partyFollowers) follower.arenaAnchor = undefined;
    world.battleSourceEventId = "";
    Object.assign(world, beforeBattle());
  }
}
