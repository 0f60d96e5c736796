import type { Actor } from "@halvane/shared/model/actors";
import type { AnimationClip } from "@halvane/shared/model/animations";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EnemyTroop } from "@halvane/shared/model/troops";
import type { QuestEvent } from "@halvane/shared/rules/quests";
import type Phaser from "phaser";
import type { BattleMode, BattleOutcome, EnemyVisual, EntitySprite, GameWorld } from "../../core/game-world";
import type { RuntimeState } from "../../core/runtime-state";
import type { RuntimeUi } from "../../ui/runtime-ui";
import type {
  ApplySkill,
  CombatFeedback,
  InflictSkillStatuses,
  MapLookups,
  PlayerDefense,
  RecordLookups,
} from "../callbacks";
import type { FollowerSystem } from "./follower-system";
import type { ProjectileSystem } from "./projectile-system";

export interface BattleCallbacks extends RecordLookups, MapLookups, CombatFeedback, PlayerDefense {
  state: RuntimeState;
  bundle: ProjectBundle;
  ui: RuntimeUi;
  onStateChanged(state: RuntimeState): void;
  activePartyActorIds(): string[];
  reservePartyActorIds(): string[];
  levelOf(actor: Actor): number;
  /** Takes the map away and shows the picture behind the fighters. */
  showArenaBackdrop(assetId: string | undefined, width: number, height: number): void;
  battleTransition(phase: "close" | "open"): Promise<void>;
  loadMap(mapId: string): void;
  showGameOver(): void;
  grantItem(itemId: string, amount: number): void;
  reportQuestEvent(event: QuestEvent): void;
  updateHud(): void;
  playPlayerAction(action: string): AnimationClip | undefined;
  startBattleMusic(troop?: EnemyTroop): void;
  endBattleMusic(): void;
  /** Plays the first of the sounds that is loaded. */
  playFirstSfx(assetIds: readonly string[], volume: number): void;
  /** The skill is still to be paid for. */
  applySkill: ApplySkill;
  inflictSkillStatuses: InflictSkillStatuses;
}

export interface PartyTarget {
  actorId: string;
  sprite: EntitySprite;
  controlled: boolean;
  hp: number;
}

export type FinishedOutcome = BattleOutcome | "defeat";

/** Runs the battle in progress. None can begin yet. */
export class BattleSystem {
  constructor(
    _scene: Phaser.Scene,
    _world: GameWorld,
    _followers: FollowerSystem,
    _projectiles: ProjectileSystem,
    _callbacks: BattleCallbacks,
  ) {}

  /** Settles when the battle is won or fled. */
  async start(
    _sourceId: string,
    _enemyIds: readonly string[],
    _mode: BattleMode,
    _troop?: EnemyTroop,
  ): Promise<BattleOutcome> {
    throw new Error("Battles cannot be fought yet.");
  }

  updateEscapeHold(): void {}

  /** 0 to 1. */
  escapeHoldProgress(): number {
    return 0;
  }

  tryEscape(): void {}

  partyTargets(): PartyTarget[] {
    return [];
  }

  addThreat(_enemy: EnemyVisual, _actorId: string, _amount: number): void {}

  beginFinish(_outcome: FinishedOutcome): void {}

  awardExperience(_amount: number): void {}

  update(_deltaMs: number): void {}
}
