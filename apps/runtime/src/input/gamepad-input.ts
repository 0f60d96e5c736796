import type { Point } from "@halvane/shared/model/identifiers";

export type PadDirection = "up" | "down" | "left" | "right";

/** The active gamepad's state in one frame. */
export interface GamepadFrame {
  /** Undefined without a gamepad. */
  id?: string;
  /** Held buttons, in the order of the standard mapping. */
  buttons: readonly boolean[];
  /** Buttons held now, but not at the last poll. */
  pressed: ReadonlySet<number>;
  move: Readonly<Point>;
  /** The direction for menus. */
  direction?: PadDirection;
}

const NOTHING_PRESSED: ReadonlySet<number> = new Set();
const NO_MOVE: Readonly<Point> = { x: 0, y: 0 };
export const EMPTY_PAD: GamepadFrame = { buttons: [], pressed: NOTHING_PRESSED, move: NO_MOVE };

const HELD_ABOVE = 0.5;
const DEAD_ZONE = 0.2;
const ACTIVE_ABOVE = 0.15;
const MENU_STICK_FROM = 0.45;
const BUTTON = { leftTrigger: 6, up: 12, down: 13, left: 14, right: 15 } as const;

/** Steam and others add a virtual gamepad that repeats every press a moment later. */
const ECHO_MS = 100;

interface PadMemory {
  buttons: readonly boolean[];
  moving: boolean;
}

export function readGamepads(): readonly (Gamepad | null)[] {
  try {
    return navigator.getGamepads?.() ?? [];
  } catch {
    return [];
  }
}

/** Gamepads without the standard layout are ignored: their buttons can't be identified. */
export function isPlayable(pad: Gamepad | null): pad is Gamepad {
  return pad?.connected === true && pad.mapping === "standard";
}

/** Whether the player holds a button or the left stick. */
export function isInUse({ buttons, axes }: Gamepad): boolean {
  const { x, y } = padStick(axes[0], axes[1]);
  return buttons.some(({ pressed }) => pressed) || x !== 0 || y !== 0;
}

/** The left stick after the dead zone: the same direction, with a length from 0 at the zone's edge to 1. */
export function padStick(x = 0, y = 0): Point {
  const length = Math.hypot(x, y);
  if (!Number.isFinite(length) || length <= DEAD_ZONE) return { x: 0, y: 0 };
  const speed = Math.min(1, (length - DEAD_ZONE) / (1 - DEAD_ZONE));
  return { x: (x / length) * speed, y: (y / length) * speed };
}

export function pressesButton({ pressed }: GamepadFrame): boolean {
  return [...pressed].some((button) => button < BUTTON.up || button > BUTTON.right);
}

function directionalPad(buttons: readonly boolean[]): Point {
  const held = (button: number) => (buttons[button] ? 1 : 0);
  const x = held(BUTTON.right) - held(BUTTON.left);
  const y = held(BUTTON.down) - held(BUTTON.up);
  const length = Math.hypot(x, y) || 1;
  return { x: x / length, y: y / length };
}

function menuDirection(buttons: readonly boolean[], stick: Point): PadDirection | undefined {
  if (buttons[BUTTON.up]) return "up";
  if (buttons[BUTTON.down]) return "down";
  if (buttons[BUTTON.left]) return "left";
  if (buttons[BUTTON.right]) return "right";
  if (Math.hypot(stick.x, stick.y) < MENU_STICK_FROM) return undefined;
  if (Math.abs(stick.x) > Math.abs(stick.y)) return stick.x < 0 ? "left" : "right";
  return stick.y < 0 ? "up" : "down";
}

/** Reads the gamepad that the player used last. All code of the game gets gamepad input from here. */
export class GamepadInput {
  #memory = new Map<string, PadMemory>();
  #activeKey: string | undefined;
  /** Button → the gamepad that last reported a press of the button, and the time. */
  readonly #lastPresses = new Map<number, { key: string; at: number }>();

  poll(pads: readonly (Gamepad | null)[] = readGamepads(), now = performance.now()): GamepadFrame {
    const frames = new Map<string, GamepadFrame>();
    const memory = new Map<string, PadMemory>();
    const isSteered = this.#memory.get(this.#activeKey ?? "")?.moving === true;
    for (const pad of pads) {
      if (!isPlayable(pad)) continue;
      const key = `${pad.index}:${pad.id}`;
      const before = this.#memory.get(key);
      const buttons = pad.buttons.map(({ pressed, value }) => pressed || value > HELD_ABOVE);
      const stick = padStick(pad.axes[0], pad.axes[1]);
      const moving = Math.hypot(stick.x, stick.y) > ACTIVE_ABOVE;
      const pressed = before ? this.#newlyPressed(key, buttons, before.buttons, now) : NOTHING_PRESSED;
      const cross = directionalPad(buttons);
      const usesCross = (cross.x !== 0 || cross.y !== 0) && !buttons[BUTTON.leftTrigger];
      const direction = menuDirection(buttons, stick);
      frames.set(key, {
        id: pad.id,
        buttons,
        pressed,
        move: usesCross ? cross : stick,
        ...(direction && { direction }),
      });
      memory.set(key, { buttons, moving });
      const takesOver = moving && !before?.moving && !isSteered;
      if (before && (pressed.size > 0 || takesOver)) this.#activeKey = key;
    }
    this.#memory = memory;
    if (this.#activeKey === undefined || !frames.has(this.#activeKey)) {
      this.#activeKey = frames.keys().next().value;
    }
    return (this.#activeKey !== undefined && frames.get(this.#activeKey)) || EMPTY_PAD;
  }

  #newlyPressed(
    key: string,
    buttons: readonly boolean[],
    before: readonly boolean[],
    now: number,
  ): ReadonlySet<number> {
    let pressed: Set<number> | undefined;
    for (let button = 0; button < buttons.length; button += 1) {
      if (!buttons[button] || before[button]) continue;
      const last = this.#lastPresses.get(button);
      if (last && last.key !== key && now - last.at < ECHO_MS) continue;
      this.#lastPresses.set(button, { key, at: now });
      pressed ??= new Set();
      pressed.add(button);
    }
    return pressed ?? NOTHING_PRESSED;
  }

  reset(): void {
    this.#memory.clear();
    this.#activeKey = undefined;
  }
}
