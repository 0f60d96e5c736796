import type { ScreenTransition } from "@halvane/shared/model/manifest";
import Phaser from "phaser";
import { DEPTH } from "../figures/depths";
import { colorToNumber } from "./colors";
import { LastingTween } from "./lasting-tween";
import { PiercedCover } from "./pierced-cover";
import type { ScreenPins } from "./screen-pins";
import { softDisc } from "./soft-discs";

type Style = Exclude<ScreenTransition["style"], "none">;

const IRIS_SIZE = 256;
const CLEAR_IRIS_SHARE = 0.88;
const EASE = { fade: "Linear", wipe: "Quad.easeInOut", iris: "Quad.easeInOut" } satisfies Record<
  Style,
  string
>;

/** Closes and opens the screen around a change of place. */
export class ScreenTransitions {
  readonly #scene: Phaser.Scene;
  readonly #pins: ScreenPins;
  readonly #curtain: Phaser.GameObjects.Rectangle;
  readonly #moving: LastingTween;
  #iris: PiercedCover | undefined;
  /** From 0, open, to 1, closed, and on to 2, open again. */
  #progress = { value: 0 };
  #active = false;
  #opening = Promise.resolve();
  /** Counts the games in which places change: what one has begun says nothing to the next. */
  #game = 0;

  constructor(scene: Phaser.Scene, pins: ScreenPins) {
    this.#scene = scene;
    this.#pins = pins;
    this.#curtain = pins.addCover(scene, DEPTH.transition);
    this.#moving = new LastingTween(scene);
  }

  /** True while the screen is covered, or on its way there or back. */
  get active(): boolean {
    return this.#active;
  }

  get isClosed(): boolean {
    return this.#active && this.#progress.value === 1;
  }

  /** Nothing when it is open, or still on its way to another place. */
  untilOpen(): Promise<void> | undefined {
    return this.#active ? this.#opening : undefined;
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

  async close(transition: ScreenTransition): Promise<void> {
    const { style, durationMs } = transition;
    if (style === "none" || durationMs <= 0) return;
    const game = this.#game;
    // The next change of place may come at once: what it leaves has to be closed whole.
    await this.#opening;
    if (game !== this.#game) return;
    this.#active = true;
    await this.#move(transition, style, 0, 1);
  }

  open(transition: ScreenTransition): Promise<void> {
    if (this.#active) this.#opening = this.#open(transition);
    return this.#opening;
  }

  /** Another game takes over: its screen is open at once. */
  abandon(): void {
    this.#game += 1;
    this.#moving.stop();
    this.#uncover();
    this.#opening = Promise.resolve();
  }

  async #open(transition: ScreenTransition): Promise<void> {
    const { style, durationMs } = transition;
    const game = this.#game;
    if (style !== "none" && durationMs > 0) {
      await this.#untilDrawn();
      if (game !== this.#game) return;
      await this.#move(transition, style, 1, 2);
    }
    this.#uncover();
  }

  #uncover(): void {
    this.#curtain.setAlpha(0);
    this.#iris?.hide();
    this.#active = false;
  }

  /** A new map takes long to build. Opening would begin in the middle if that time counted. */
  #untilDrawn(): Promise<void> {
    const { events } = this.#scene;
    return new Promise((resolve) => {
      events.once(Phaser.Scenes.Events.RENDER, () => {
        events.once(Phaser.Scenes.Events.RENDER, () => resolve());
      });
    });
  }

  #move({ color, durationMs }: ScreenTransition, style: Style, from: number, to: number): Promise<void> {
    this.#progress.value = from;
    const show = () => this.#show(style, color, this.#progress.value);
    show();
    return this.#moving.run({
      targets: this.#progress,
      value: to,
      duration: durationMs,
      ease: EASE[style],
      onUpdate: show,
    });
  }

  #show(style: Style, color: string, progress: number): void {
    const closed = 1 - Math.abs(1 - progress);
    if (style === "iris") {
      this.#showIris(color, closed);
      return;
    }
    this.#curtain.setFillStyle(colorToNumber(color)).setAlpha(style === "fade" ? closed : 1);
    // A wipe goes on to the side that it moves to, also when it opens.
    const shift = style === "wipe" ? (progress - 1) * this.#curtain.width : 0;
    this.#pins.pin(this.#curtain, shift - this.#pins.margin, -this.#pins.margin, 1);
  }

  #showIris(color: string, closed: number): void {
    const { width, height } = this.#pins.camera;
    this.#iris ??= new PiercedCover(this.#scene, this.#pins, DEPTH.transition, irisMask(this.#scene));
    this.#iris.fill(color, 1);
    // Its clear part alone reaches into the corners, or the last step would be seen there.
    const radius = (Math.hypot(width, height) / 2 / CLEAR_IRIS_SHARE) * (1 - closed);
    if (radius > 0.5) this.#iris.pierce(width / 2, height / 2, radius, 1);
    this.#iris.show();
  }
}

function irisMask(scene: Phaser.Scene): string {
  return softDisc(scene, "engine:iris-mask", IRIS_SIZE, [
    [0, 1],
    [CLEAR_IRIS_SHARE, 1],
    [0.9, 0.79],
    [0.92, 0.64],
    [0.94, 0.45],
    [0.96, 0.26],
    [0.98, 0.1],
    [1, 0],
  ]);
}
