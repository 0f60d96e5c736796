import type { Page } from "playwright-core";

const PAD = { confirm: 0, cancel: 1, start: 9, up: 12, down: 13, left: 14, right: 15 } as const;
type PadButton = keyof typeof PAD;

/** Simulates a gamepad, starting with the page's next load. Browsers report a gamepad only after its first press. */
export class SimulatedPad {
  readonly #page: Page;

  constructor(page: Page) {
    this.#page = page;
  }

  async connect(): Promise<void> {
    await this.#page.addInitScript(() => {
      const held = new Set<number>();
      Object.assign(window, { heldPadButtons: held });
      let isTouched = false;
      window.addEventListener("gamepadconnected", () => {
        isTouched = true;
      });
      navigator.getGamepads = () => {
        if (!isTouched) return [];
        const buttons = Array.from({ length: 17 }, (_, button) => {
          const pressed = held.has(button);
          return { pressed, touched: pressed, value: Number(pressed) };
        });
        const pad = {
          index: 0,
          id: "Simulated",
          connected: true,
          mapping: "standard",
          axes: [0, 0, 0, 0],
          buttons,
        };
        return [pad as unknown as Gamepad];
      };
    });
  }

  /** Holds each button for a few frames, and waits as long again after its release, so that the game has reacted. */
  async press(...buttons: PadButton[]): Promise<void> {
    for (const button of buttons) {
      await this.hold(button);
      await this.release(button);
    }
  }

  hold(button: PadButton): Promise<void> {
    return this.#set(button, true);
  }

  release(button: PadButton): Promise<void> {
    return this.#set(button, false);
  }

  #set(button: PadButton, down: boolean): Promise<void> {
    return this.#page.evaluate(
      async ([index, isDown]) => {
        const { heldPadButtons } = window as unknown as { heldPadButtons: Set<number> };
        if (navigator.getGamepads().length === 0) dispatchEvent(new Event("gamepadconnected"));
        // A newly opened screen has to see the gamepad released first.
        await new Promise(requestAnimationFrame);
        await new Promise(requestAnimationFrame);
        if (isDown) heldPadButtons.add(index);
        else heldPadButtons.delete(index);
        for (let frame = 0; frame < 3; frame += 1) await new Promise(requestAnimationFrame);
      },
      [PAD[button], down] as const,
    );
  }
}
