import { createWalker, isFreeToWalk } from "@halvane/runtime/fixtures/walker";
import { fight } from "./fighting";
import { hold, keysTowards, press } from "./key-presses";
import { scene } from "./running-game";

/** Dialogue may pause for this many frames before its event continues. */
const QUIET_FRAMES = 16;
const FRAMES = 2;

/** The page types dialogue in real time, not in the game's time. */
const breathe = () => new Promise((resolve) => setTimeout(resolve, 5));

/** Fights and reads dialogue until the player can walk again. `answer` is the index of the choice. */
async function goOn(answer = 0): Promise<void> {
  for (let quiet = 0; quiet < QUIET_FRAMES; quiet = isFreeToWalk(scene()) ? quiet + FRAMES : 0) {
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

const KEYS = { interact: "KeyE", quick1: "Digit1" } as const;

const { walkTo, use } = createWalker({
  scene: scene(),
  steer: (way, runs) => hold(...(way ? keysTowards(way.x, way.y) : []), ...(runs ? ["ShiftLeft"] : [])),
  press: (action) => press(KEYS[action]),
  play: window.playFrames,
  goOn,
});

// Removes chance from battles: damage doesn't vary, and no attack misses by chance.
scene().dependencies.random = () => 0.5;

window.scriptedPlayer = { goOn, use, walkTo };
