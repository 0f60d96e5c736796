import type { EventHost } from "@halvane/shared/events/host";
import { selectActiveEventPage } from "@halvane/shared/events/state";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCommand } from "@halvane/shared/model/commands";
import type { ActionButton } from "@halvane/shared/model/conditions";
import type { MoveRouteStep, MoveTarget } from "@halvane/shared/model/event-values";
import type { MapEvent } from "@halvane/shared/model/map-events";
import type { GameMap } from "@halvane/shared/model/maps";
import type { QuestEvent } from "@halvane/shared/rules/quests";
import type Phaser from "phaser";
import type { EventObject, GameWorld, RuntimeEventVisual } from "../core/game-world";
import type { RuntimeState } from "../core/runtime-state";
import type { RuntimeUi } from "../ui/runtime-ui";
import type { MoveRouteOptions } from "./move-route";

/** Who owns a run: a map event, or whatever stands in for one. */
export type EventOwner = Pick<MapEvent, "id" | "name">;

export interface EventSystemCallbacks {
  state: RuntimeState;
  bundle: ProjectBundle;
  ui: RuntimeUi;
  onStateChanged(state: RuntimeState): void;
  currentMap(): GameMap;
  /** A host for one run. */
  createHost(event: EventOwner): EventHost;
  reportQuestEvent(event: QuestEvent): void;
  reattachCamera(): void;
  updateHud(): void;
  isBlocked(map: GameMap, x: number, y: number): boolean;
  terrainCost(x: number, y: number): number;
  isButtonPressed(button: ActionButton): boolean;
}

export interface Mover {
  /** "player" or an event id. */
  key: string;
  object: EventObject;
  visual?: RuntimeEventVisual;
}

/** Runs events and moves them. So far it only knows which page of an event is shown. */
export class EventSystem {
  readonly #callbacks: EventSystemCallbacks;
  readonly #pageHost: EventHost;

  constructor(_scene: Phaser.Scene, _world: GameWorld, callbacks: EventSystemCallbacks) {
    this.#callbacks = callbacks;
    this.#pageHost = { isButtonPressed: (button) => callbacks.isButtonPressed(button) };
  }

  async run(_event: EventOwner, _commands: readonly EventCommand[]): Promise<void> {}

  async runContributedCommonEvent(_label: string, _commonEventId: string): Promise<void> {}

  withoutBusyLock<Result>(body: () => Promise<Result>): Promise<Result> {
    return body();
  }

  async interact(): Promise<void> {}

  checkTouchEvents(): void {}

  async runMapStartEvents(_map: GameMap): Promise<void> {}

  /** −1: no page applies. */
  activePageIndex(event: MapEvent): number {
    return selectActiveEventPage(event.pages, this.#callbacks.state, event.id, this.#pageHost);
  }

  refreshPages(): void {}

  eraseEvent(_eventId: string): void {}

  startTimer(_seconds: number): void {}

  stopTimer(): void {}

  tickTimer(_deltaMs: number): void {}

  resolveMover(_target: MoveTarget): Mover | undefined {
    return undefined;
  }

  setMoveRoute(_target: MoveTarget, _steps: readonly MoveRouteStep[], _options: MoveRouteOptions): void {}

  updateMoveRoutes(_deltaMs: number): void {}

  updateAutonomousMovement(_deltaMs: number): void {}

  async gatherFollowers(): Promise<void> {}

  async waitForMovement(): Promise<void> {}
}
