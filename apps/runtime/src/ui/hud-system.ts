import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type Phaser from "phaser";
import type { HudBindingSource } from "./hud-bindings";

export interface HudLines {
  status: string;
  battlePrompt?: string;
  debug?: string;
}

export interface WidgetSnapshot {
  id: string;
  type: string;
  text?: string;
}

/** Health, money and prompts over the game. Nothing is shown yet. */
export class HudSystem {
  constructor(_scene: Phaser.Scene) {}

  get layoutId(): string | undefined {
    return undefined;
  }

  get widgetSnapshot(): WidgetSnapshot[] {
    return [];
  }

  create(_bundle: ProjectBundle, _source: () => HudBindingSource, _debugEnabled: boolean): void {}

  update(_lines: HudLines): void {}

  setDebugVisible(_visible: boolean): void {}

  destroy(): void {}
}
