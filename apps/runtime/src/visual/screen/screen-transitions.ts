import type { ScreenTransition } from "@halvane/shared/model/manifest";
import type Phaser from "phaser";

/** Closes and opens the screen around a change of place. So far changes show at once. */
export class ScreenTransitions {
  constructor(_scene: Phaser.Scene) {}

  get active(): boolean {
    return false;
  }

  /** Opens again also when `body` fails. */
  async run(transition: ScreenTransition, body: () => unknown): Promise<void> {
    await this.close(transition);
    try {
      await body();
    } finally {
      await this.open(transition);
    }
  }

  async close(_transition: ScreenTransition): Promise<void> {}

  async open(_transition: ScreenTransition): Promise<void> {}

  destroy(): void {}
}
