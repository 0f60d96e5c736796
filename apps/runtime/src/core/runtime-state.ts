import type { ScreenPicture } from "@halvane/shared/events/host";
import type { EventState } from "@halvane/shared/events/state";
import type { VisualDirection } from "@halvane/shared/model/directions";
import type { MapTileChange, ScreenTint, WeatherState } from "@halvane/shared/model/event-values";
import type { StatModifiers } from "@halvane/shared/model/stats";
import type { SavedEvent, SavedTrack, SavedVisit } from "@halvane/shared/rules/save-data";

/** The state of a running game, in one mutable object: event commands change it, and saves contain it. */
export interface RuntimeState extends EventState {
  selfSwitches: Record<string, boolean>;
  currency: number;
  partyActorIds: string[];
  controlledActorId: string;
  partyActorLevels: Record<string, number>;
  actorStatusEffectIds: Record<string, string[]>;
  /** Per actor: status id → remaining ms. A missing status has its full time. */
  actorStatusTimesLeft: Record<string, Record<string, number>>;
  actorHp: Record<string, number>;
  actorMp: Record<string, number>;
  actorLevel: Record<string, number>;
  actorExperience: Record<string, number>;
  /** Per actor: equip slot id → item id. */
  actorEquipment: Record<string, Record<string, string>>;
  /** Per actor: action slot ("melee" or "ranged") → skill id. */
  actorActionSkills: Record<string, Record<string, string>>;
  screenTint: ScreenTint;
  weather: WeatherState;
  /** Position of the day clock, 0 to 1. */
  timeOfDay: number;
  mapTileChanges: Record<string, MapTileChange[]>;
  questObjectiveProgress: Record<string, Record<string, number>>;
  /** Always as long as the hotbar; null is an empty slot. */
  hotbarItemIds: (string | null)[];
  playTimeSeconds: number;
  defeatedPersistentEnemies: string[];
  /** Map id → event ids. Copies of a map share their event ids, so the map's id is needed too. */
  defeatedEnemiesByMap: Record<string, string[]>;
  actorStatBonuses: Record<string, StatModifiers>;
  actorLearnedSkillIds: Record<string, string[]>;
  actorForgottenSkillIds: Record<string, string[]>;
  actorNames: Record<string, string>;
  actorSpriteAssetIds: Record<string, string>;
  actorPortraitAssetIds: Record<string, string>;
  /**
   * This and all following fields are only set between loading a save and starting the scene. During play, the mixer,
   * the screen and the map have these values.
   */
  pictures?: ScreenPicture[];
  /** null means silence. */
  mapTrack?: SavedTrack | null | undefined;
  ambienceTrack?: SavedTrack | null;
  rememberedTrack?: SavedTrack | null;
  movedEvents?: Record<string, SavedEvent>;
  erasedEventIds?: readonly string[];
  visit?: SavedVisit | undefined;
  playerDirection?: VisualDirection;
}
