import type { PictureMove, ScreenPicture } from "@halvane/shared/events/host";
import type Phaser from "phaser";

/** The pictures that events put over the screen. None are drawn yet. */
export class PictureLayer {
  constructor(_scene: Phaser.Scene) {}

  /** Oldest first. */
  ids(): string[] {
    return [];
  }

  show(_picture: ScreenPicture): void {}

  async move(_pictureId: string, _to: PictureMove, _durationMs: number): Promise<void> {}

  erase(_pictureId: string): void {}

  /** After the view has changed its size. */
  refresh(): void {}

  clear(): void {}
}
