/*
 * Translates event commands into calls on the game's host and tells the interpreter what to wait
 * for. `runHostCommand` chooses the host function by the command's type; commands that change the
 * event state or the flow are excluded by its parameter type. A returned promise makes the event
 * wait, while undefined lets it go on at once. Since the host's functions are optional, a missing
 * one is skipped and gives undefined as well.
 */
import type { CommandOfType, EventCommand } from "../model/commands";
import type { Completion, EventHost } from "./host";
import type { CommandContext, StateCommand } from "./state-commands";

/**
 * Asks for a name and passes the answer on as a second host call. The event waits for both steps,
 * because the returned promise settles only after the renaming has been requested.
 */
async function nameInput(
  command: CommandOfType<"nameInput">,
  { host, isCancelled }: CommandContext,
): Promise<void> {
  const name = await host.promptName?.(command.actorId, command.maximumLength);
  // The run may have been cancelled while the prompt was open, so this has to be checked after the
  // `await`. An empty answer, or none, leaves the actor's name as it is.
  if (name && !isCancelled()) host.changeName?.(command.actorId, name);
}

/** If the event doesn't wait for an action, it continues immediately and ignores the action's failure. */
function waitIfAsked({ waitForCompletion }: { waitForCompletion: boolean }, done: Completion): Completion {
  // Handing the promise back also hands over its failure: if it rejects, the event fails.
  if (waitForCompletion) return done;
  // `done` may be undefined or a plain value, so it's wrapped first to make sure that `catch`
  // exists. Without the handler, a rejection that nobody awaits would be reported as unhandled.
  Promise.resolve(done).catch(() => {});
  return undefined;
}

function setMoveRoute(command: CommandOfType<"setMoveRoute">, host: EventHost): Completion {
  const { repeat, skipIfBlocked } = command;
  // The route has to be handed over before the wait below begins, since `waitForMovement` takes no
  // target or route and can only wait for movement that the game already knows about.
  host.setMoveRoute?.(command.target, command.steps, { repeat, skipIfBlocked });
  // A repeating route never ends, so the event can't wait for it.
  return command.waitForCompletion && !repeat ? host.waitForMovement?.() : undefined;
}

/** The commands that the interpreter runs itself. Most of them change which command runs next. */
export type FlowCommand = CommandOfType<
  | "showChoices"
  | "conditional"
  | "loop"
  | "whileLoop"
  | "label"
  | "jumpToLabel"
  | "breakLoop"
  | "exitEvent"
  | "callCommonEvent"
  | "wait"
  | "comment"
  | "gameOver"
  | "returnToTitle"
  | "startBattle"
>;

/** Runs a command in the game. Returns what the event has to wait for, or undefined. */
export function runHostCommand(
  command: Exclude<EventCommand, StateCommand | FlowCommand>,
  context: CommandContext,
): Completion {
  // `eventId` is undefined if the run was started without an event.
  const { host, eventId } = context;
  switch (command.type) {
    case "showText":
      return host.showText?.(command.speaker, command.text, command.portraitAssetId);
    case "scrollingText":
      return host.showScrollingText?.(command.lines, command.speed);
    case "nameInput":
      return nameInput(command, context);
    case "openShop":
      return host.openShop?.(command.title, command.itemIds);
    case "saveGame":
      return host.saveGame?.(command.slot);
    case "useItem":
      return host.useItem?.(command.itemId, command.actorId);

    case "fadeOut":
      return host.fadeScreen?.("out", command.durationMs);
    case "fadeIn":
      return host.fadeScreen?.("in", command.durationMs);
    case "flashScreen":
      return host.flashScreen?.(command.color, command.durationMs);
    case "shakeScreen":
      return host.shakeScreen?.(command.durationMs, command.intensity);
    case "showPicture": {
      // Passes on all fields except `type`, so a field added to the command reaches the host
      // without a change here.
      const { type: _, ...picture } = command;
      // The result is dropped, here and in the other cases that end in a bare `return`. Even if a
      // host function returned a promise there, the event wouldn't wait for it.
      host.showPicture?.(picture);
      return;
    }
    case "movePicture": {
      // Only these four fields describe the picture's new look. The id and the duration are
      // arguments of their own, and `waitForCompletion` is used here and not sent to the host.
      const { x, y, scale, opacity } = command;
      // The movement starts in either case. The flag decides only whether the event waits for its
      // end and whether its failure counts.
      const done = host.movePicture?.(command.pictureId, { x, y, scale, opacity }, command.durationMs);
      return waitIfAsked(command, done);
    }
    case "erasePicture":
      host.erasePicture?.(command.pictureId);
      return;
    case "scrollMap": {
      const done = host.scrollMap?.(command.direction, command.distance, command.speed);
      return waitIfAsked(command, done);
    }
    case "setCameraZoom": {
      const done = host.setCameraZoom?.(command.zoom, command.durationMs);
      return waitIfAsked(command, done);
    }
    case "setCameraTarget":
      host.setCameraTarget?.(command.target);
      return;
    case "lockCameraToRegion":
      host.lockCameraToRegion?.(command.regionId);
      return;
    case "changeParallax": {
      const { type: _, ...background } = command;
      host.changeParallax?.(background);
      return;
    }

    case "playBgm":
    case "playBgs": {
      const { type, ...track } = command;
      // Both commands share one host function, and the bus keeps them apart: `playBgs` becomes a
      // track on "ambience". The fades below use the same two names.
      host.playMusic?.({ ...track, bus: type === "playBgm" ? "music" : "ambience" });
      return;
    }
    case "fadeBgm":
      return host.fadeMusic?.("music", command.durationMs);
    case "fadeBgs":
      return host.fadeMusic?.("ambience", command.durationMs);
    case "stopBgm":
      host.stopMusic?.();
      return;
    case "saveBgm":
      host.captureMusic?.();
      return;
    case "resumeBgm":
      host.restoreMusic?.();
      return;
    case "playMe": {
      const done = host.playJingle?.(command.assetId, command.volume);
      return waitIfAsked(command, done);
    }
    case "playSound":
      // There is no flag to skip the wait, unlike with `playMe`. The event goes on at once only if
      // the host returns no promise.
      return host.playSound?.(command.assetId, command.volume);

    case "changeHp":
      host.changeHp?.(command.target, command.operation, command.amount, command.allowKnockout);
      return;
    case "changeMp":
      host.changeMp?.(command.target, command.operation, command.amount);
      return;
    case "changeStats":
      host.changeStats?.(command.target, command.stat, command.operation, command.amount);
      return;
    case "changeEquipment":
      host.changeEquipment?.(command.actorId, command.slotId, command.itemId);
      return;
    case "changeSkills":
      host.changeSkills?.(command.target, command.skillId, command.learn);
      return;
    case "changeName":
      host.changeName?.(command.actorId, command.name);
      return;
    case "changeActorGraphic":
      host.changeActorGraphic?.(command.actorId, command.spriteAssetId, command.portraitAssetId);
      return;
    case "removeActor":
      host.removeActor?.(command.actorId);
      return;
    case "forceAction":
      return host.forceAction?.(command.target, command.skillId);
    case "changeStatusEffect":
      host.changeStatusEffect?.(command.target, command.statusEffectId, command.apply);
      return;
    case "fullRecover":
      host.fullRecover?.(command.target);
      return;
    case "changeLevel":
      host.changeLevel?.(command.target, command.operation, command.amount);
      return;
    case "changeExperience":
      host.changeExperience?.(command.target, command.operation, command.amount);
      return;
    case "restoreParty":
      return host.restoreParty?.();

    case "setMoveRoute":
      return setMoveRoute(command, host);
    case "waitForMovement":
      return host.waitForMovement?.();
    case "setEventLocation":
      host.setEventLocation?.(command.target, command.x, command.y, command.direction);
      return;
    case "jumpToPosition":
      return host.jumpToPosition?.(command.target, command.x, command.y);
    case "eraseEvent": {
      // Without an id of its own, the command erases the event that is running. If there's none
      // either, nothing is erased.
      const erased = command.eventId ?? eventId;
      if (erased !== undefined) host.eraseEvent?.(erased);
      return;
    }
    case "changeTransparency":
      host.changeTransparency?.(command.target, command.opacity);
      return;
    case "changePlayerFollowers":
      host.changePlayerFollowers?.(command.visible);
      return;
    case "gatherFollowers":
      return host.gatherFollowers?.();
    default:
      // Compiles only while the cases above cover the whole parameter type. A new command
      // therefore needs a case here, unless it belongs to `StateCommand` or `FlowCommand`.
      return command satisfies never;
  }
}
