import { fight } from "./fighting";
import { findPath, hasToBeOpened } from "./find-path";
import { hold, keysTowards, press } from "./key-presses";
import { healthOnMap, isAmbushed, isFreeToWalk, scene } from "./running-game";

/** Dialogue may pause for this many frames before its event continues. */
const QUIET_FRAMES = 16;
const STUCK_FRAMES = 200;
const TRIES = 40;
/** Before walking on, the player heals up to this share of the maximum health if there are potions. */
const RESTED_SHARE = 0.7;
const REACH = 1.1;
/**
 * The distance from the feet to the cell's lower edge, in cells. It avoids walls below, and closed doors above, which
 * extend slightly into the cell.
 */
const FEET_ABOVE_EDGE = 0.17;
const FRAMES = 2;

/** The page types dialogue in real time, not in the game's time. */
const breathe = () => new Promise((resolve) => setTimeout(resolve, 5));

/** Fights and reads dialogue until the player can walk again. `answer` is the index of the choice. */
async function goOn(answer = 0): Promise<void> {
  for (let quiet = 0; quiet < QUIET_FRAMES; quiet = isFreeToWalk() ? quiet + FRAMES : 0) {
    const { world } = scene();
    if (world.gameOver) throw new Error("The party has lost.");
    const choice = document.querySelectorAll<HTMLElement>(".runtime-dialogue__choice")[answer];
    const speaks = document.querySelector(".runtime-dialogue:not([hidden])");
    const trades = document.querySelector(".runtime-shop");
    if (choice) choice.click();
    else if (speaks) press("Enter");
    else if (trades) press("Escape");
    else if (world.battleMode) {
      await fight();
      continue;
    }
    if (speaks || trades) await breathe();
    hold();
    await window.playFrames(FRAMES);
  }
}

/** Interacts with the nearest event, and reads and fights until it ends. */
async function interact(answer?: number): Promise<void> {
  hold();
  await window.playFrames(FRAMES);
  press("KeyE");
  await window.playFrames(FRAMES);
  await goOn(answer);
}

/**
 * Walks to the line between two cells first and then along it, because the hero would otherwise get stuck at corners.
 * If something blocks the way to the line, as after a battle, walks parallel to the line first.
 */
async function stepTo(column: number, row: number): Promise<boolean> {
  let before = { x: NaN, y: NaN };
  for (let frames = 0; frames < STUCK_FRAMES; frames += FRAMES) {
    if (!isFreeToWalk()) return false;
    const { x, y } = scene().state.playerPosition;
    const [dx, dy] = [column - x, row - FEET_ABOVE_EDGE - y];
    if (Math.hypot(dx, dy) < 0.2) return true;
    const [far, aside] = Math.abs(dx) > Math.abs(dy) ? [dx, dy] : [dy, dx];
    const isStopped = x === before.x && y === before.y;
    before = { x, y };
    const leads = Math.abs(aside) > 0.15 && !isStopped ? aside : far;
    hold(
      ...keysTowards(leads === dx ? dx : 0, leads === dx ? 0 : dy),
      ...(leads === far ? ["ShiftLeft"] : []),
    );
    await window.playFrames(FRAMES);
  }
  return false;
}

/** Heals until the player has enough health, or until no healing is left. */
async function recover(): Promise<void> {
  for (let health = 0; healthOnMap() < RESTED_SHARE && healthOnMap() > health; ) {
    health = healthOnMap();
    press("Digit1");
    await window.playFrames(FRAMES);
  }
}

/** Walks to a matching cell, through any battles and dialogue. Stops when the path leads to another map. */
async function walkWhere(isThere: (column: number, row: number) => boolean): Promise<void> {
  const { currentMapId } = scene().state;
  for (let tries = 0; tries < TRIES; tries += 1) {
    await goOn();
    if (scene().state.currentMapId !== currentMapId) return;
    await recover();
    const way = findPath(isThere);
    if (!way) break;
    let arrived = true;
    for (const cell of way) {
      const shut = hasToBeOpened(cell) && cell !== way[0];
      if (shut) await interact();
      arrived = !shut && (await stepTo(...cell));
      if (!arrived) break;
    }
    hold();
    if (arrived) return;
  }
  const { state } = scene();
  throw new Error(`There is no way on ${state.currentMapId} from ${JSON.stringify(state.playerPosition)}.`);
}

/** Frames for walking from the center of a cell up to an object in the next one. */
const LEANING_FRAMES = 6;

/** Walks up to an event, uses it, and reads and fights until the player can walk again. */
async function use(eventId: string, answer?: number): Promise<void> {
  const { map, world, state } = scene();
  /** The offset from the player, in cells. */
  const awayFrom = (column: number, row: number) => {
    const visual = world.eventVisuals.find(({ event }) => event.id === eventId);
    if (!visual) throw new Error(`${eventId} isn't on ${map!.id}.`);
    const { x, y } = visual.object;
    return [x / map!.tileWidth - 0.5 - column, y / map!.tileHeight - 1 - row] as const;
  };
  do {
    await walkWhere((column, row) => Math.hypot(...awayFrom(column, row)) < REACH);
    hold(...keysTowards(...awayFrom(state.playerPosition.x, state.playerPosition.y)));
    await window.playFrames(LEANING_FRAMES);
    hold();
    await window.playFrames(FRAMES);
  } while (isAmbushed());
  await interact(answer);
}

// Removes chance from battles: damage doesn't vary, and no attack misses by chance.
scene().dependencies.random = () => 0.5;

window.scriptedPlayer = {
  goOn,
  use,
  walkTo: (x, y) => walkWhere((column, row) => column === x && row === y),
};
