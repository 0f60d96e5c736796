import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GuiWidget } from "@halvane/shared/model/gui";
import type Phaser from "phaser";

export type WidgetObject = Phaser.GameObjects.GameObject & Phaser.GameObjects.Components.Transform;

export interface WidgetContext {
  bundle: ProjectBundle;
  /** Absent: buttons are pictures. */
  onAction?(widget: GuiWidget): void;
}

export const WIDGET_FONT = 'ui-monospace, "Cascadia Mono", monospace';
/** Texts lie on whatever the map shows. */
export const TEXT_OUTLINE = { stroke: "#1a0f0a", strokeThickness: 3 } as const;
