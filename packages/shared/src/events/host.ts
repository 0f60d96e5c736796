import type { CommandOfType } from "../model/commands";
import type { ActionButton } from "../model/conditions";
import type {
  ActorTarget,
  MapTileChange,
  MoveRouteStep,
  MoveTarget,
  SelfSwitchLetter,
  ValueOperation,
  WeatherKind,
} from "../model/event-values";
import type { StatKey } from "../model/stats";

export type ScreenPicture = Omit<CommandOfType<"showPicture">, "type">;
export type PictureMove = Pick<CommandOfType<"movePicture">, "x" | "y" | "scale" | "opacity">;
export type ParallaxBackground = Omit<CommandOfType<"changeParallax">, "type">;
type MusicBus = "music" | "ambience";
export type MusicTrack = Omit<CommandOfType<"playBgm">, "type"> & { bus: MusicBus };
export type MapDirection = "north" | "south" | "east" | "west";
type BattleMode = CommandOfType<"startBattle">["battleMode"];
type BattleOutcome = "victory" | "defeat" | "escape";
export type VariableValue = number | string | boolean;

/** What the event waits for: undefined or a promise. Its value is ignored. If it rejects, the event fails. */
export type Completion = unknown;
type Answer<Value> = Value | undefined | Promise<Value | undefined>;

/**
 * The functions of the game that event commands call. All are optional: commands without their function are skipped.
 * The event waits for functions that return `Completion` or `Answer`, but not for those that return `void`.
 */
export interface EventHost {
  showText?(speaker: string, text: string, portraitAssetId?: string): Completion;
  /** Returns the index of the chosen text. */
  showChoices?(prompt: string, texts: string[]): Answer<number>;
  showScrollingText?(lines: string[], linesPerSecond: number): Completion;
  promptName?(actorId: string, maximumLength: number): Answer<string>;
  promptNumber?(digits: number): Answer<number>;
  isButtonPressed?(button: ActionButton): boolean;

  fadeScreen?(direction: "out" | "in", durationMs: number): Completion;
  tintScreen?(color: string, opacity: number, durationMs: number): void;
  flashScreen?(color: string, durationMs: number): Completion;
  shakeScreen?(durationMs: number, intensity: number): Completion;
  setWeather?(weather: WeatherKind, intensity: number, durationMs: number): void;
  setTimeOfDay?(time: number, durationMs: number): void;

  showPicture?(picture: ScreenPicture): void;
  /** The event waits only if the command's `waitForCompletion` is set. */
  movePicture?(pictureId: string, target: PictureMove, durationMs: number): Completion;
  erasePicture?(pictureId: string): void;

  /** The event waits only if the command's `waitForCompletion` is set. */
  scrollMap?(direction: MapDirection, distance: number, tilesPerSecond: number): Completion;
  /** The event waits only if the command's `waitForCompletion` is set. */
  setCameraZoom?(zoom: number, durationMs: number): Completion;
  setCameraTarget?(target: MoveTarget): void;
  lockCameraToRegion?(regionId: number): void;
  changeParallax?(background: ParallaxBackground): void;
  changeMapTile?(change: MapTileChange): void;

  playMusic?(track: MusicTrack): void;
  fadeMusic?(bus: MusicBus, durationMs: number): Completion;
  stopMusic?(): void;
  captureMusic?(): void;
  restoreMusic?(): void;
  /** The event waits only if the command's `waitForCompletion` is set. */
  playJingle?(assetId: string, volume: number): Completion;
  playSound?(assetId: string, volume: number): Completion;

  changeHp?(target: ActorTarget, operation: ValueOperation, amount: number, allowKnockout: boolean): void;
  changeMp?(target: ActorTarget, operation: ValueOperation, amount: number): void;
  changeStats?(target: ActorTarget, stat: StatKey, operation: ValueOperation, amount: number): void;
  changeEquipment?(actorId: string, slotId: string, itemId?: string): void;
  changeSkills?(target: ActorTarget, skillId: string, learn: boolean): void;
  changeName?(actorId: string, name: string): void;
  changeActorGraphic?(actorId: string, spriteAssetId?: string, portraitAssetId?: string): void;
  removeActor?(actorId: string): void;
  forceAction?(target: ActorTarget, skillId: string): Completion;
  changeStatusEffect?(target: ActorTarget, statusEffectId: string, apply: boolean): void;
  fullRecover?(target: ActorTarget): void;
  changeLevel?(target: ActorTarget, operation: ValueOperation, amount: number): void;
  changeExperience?(target: ActorTarget, operation: ValueOperation, amount: number): void;
  restoreParty?(): Completion;
  useItem?(itemId: string, actorId?: string): Completion;

  setMoveRoute?(
    target: MoveTarget,
    steps: MoveRouteStep[],
    options: { repeat: boolean; skipIfBlocked: boolean },
  ): void;
  waitForMovement?(): Completion;
  setEventLocation?(target: MoveTarget, x: number, y: number, direction?: MapDirection): void;
  jumpToPosition?(target: MoveTarget, x: number, y: number): Completion;
  eraseEvent?(eventId: string): void;
  /** The event can be on a different map than the current one. */
  removePermanently?(eventId: string, mapId: string | undefined): void;
  changeTransparency?(target: MoveTarget, opacity: number): void;
  changePlayerFollowers?(visible: boolean): void;
  gatherFollowers?(): Completion;
  transferPlayer?(mapId: string, x: number, y: number): Completion;

  /** If the outcome is "escape", the event ends. */
  startBattle?(enemyIds: string[], battleMode: BattleMode): Answer<BattleOutcome>;
  openShop?(title: string, itemIds: string[]): Completion;
  saveGame?(slot: number): Completion;
  gameOver?(): Completion;
  returnToTitle?(): Completion;
  setSaveEnabled?(enabled: boolean): void;
  setMenuEnabled?(enabled: boolean): void;
  startTimer?(seconds: number): void;
  stopTimer?(): void;

  /** The `on…` functions are called after the interpreter has changed the event state. */
  onSwitchChanged?(switchId: string, value: boolean): void;
  onVariableChanged?(variableId: string, value: VariableValue): void;
  onItemGained?(itemId: string, amount: number): void;
  onCurrencyChanged?(currency: number): void;
  onSelfSwitchChanged?(eventId: string, key: SelfSwitchLetter, value: boolean): void;
  onQuestChanged?(questId: string, state: "active" | "complete"): void;
  onActorAdded?(actorId: string): void;
}
