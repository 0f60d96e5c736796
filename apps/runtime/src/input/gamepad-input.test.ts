import { describe, expect, it } from "vitest";
import { EMPTY_PAD, GamepadInput, padStick } from "./gamepad-input";

interface PadOptions {
  index?: number;
  held?: number[];
  stick?: [number, number];
  mapping?: string;
}

function pad({ index = 0, held = [], stick = [0, 0], mapping = "standard" }: PadOptions = {}): Gamepad {
  const buttons = Array.from({ length: 17 }, (_, button) => {
    const pressed = held.includes(button);
    return { pressed, touched: pressed, value: pressed ? 1 : 0 };
  });
  return { index, id: `Pad ${index}`, connected: true, mapping, axes: [...stick, 0, 0], buttons } as never;
}

describe("the left stick", () => {
  it.each([
    [0.1, 0.1, 0],
    [1, 0, 1],
    [0.6, 0, 0.5],
    [Number.NaN, 1, 0],
  ])("(%d, %d) gives %d", (x, y, expected) => {
    expect(padStick(x, y).x).toBeCloseTo(expected);
  });
});

describe("polling gamepads", () => {
  it("reports a press once, and ignores a button held while the gamepad connects", () => {
    const input = new GamepadInput();
    expect(input.poll([pad({ held: [0] })]).pressed.size).toBe(0);
    input.poll([pad()]);
    expect([...input.poll([pad({ held: [0] })]).pressed]).toEqual([0]);
    expect(input.poll([pad({ held: [0] })]).pressed.size).toBe(0);
  });

  it("follows the gamepad used last, and falls back when it disconnects", () => {
    const input = new GamepadInput();
    input.poll([pad(), pad({ index: 1 })]);
    expect(input.poll([pad(), pad({ index: 1, stick: [0.3, 0] })]).id).toBe("Pad 0");
    expect(input.poll([pad(), pad({ index: 1, stick: [0.4, 0] })]).id).toBe("Pad 1");
    expect(input.poll([pad(), null]).id).toBe("Pad 0");
  });

  it("ignores a press that a second gamepad repeats, but counts the presses of two players", () => {
    const input = new GamepadInput();
    const presses = (first: number[], second: number[], atMs: number) =>
      [...input.poll([pad({ held: first }), pad({ index: 1, held: second })], atMs).pressed].length;
    expect([
      presses([], [], 0),
      presses([0], [], 10),
      presses([0], [0], 20),
      presses([], [0], 200),
      presses([0], [0], 210),
      presses([0], [], 220),
      presses([0], [0], 400),
      presses([], [], 500),
      presses([2], [2], 600),
    ]).toEqual([0, 1, 0, 0, 1, 0, 1, 0, 1]);
  });

  it("moves one step in a menu when a second gamepad repeats the stick's movement late", () => {
    const input = new GamepadInput();
    const direction = (first: number, second: number) =>
      input.poll([pad({ stick: [0, first] }), pad({ index: 1, stick: [0, second] })]).direction;
    direction(0, 0);
    expect([direction(1, 0), direction(1, 0.4), direction(1, 1)]).toEqual(["down", "down", "down"]);
  });

  it("moves with the stick while the left trigger is held, and still steers menus with the D-pad", () => {
    const frame = new GamepadInput().poll([pad({ held: [6, 12], stick: [1, 0] })]);
    expect(frame.move).toEqual({ x: 1, y: 0 });
    expect(frame.direction).toBe("up");
  });

  it("ignores gamepads without the standard mapping", () => {
    expect(new GamepadInput().poll([pad({ mapping: "" })])).toBe(EMPTY_PAD);
  });
});
