import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GuiWidget } from "@halvane/shared/model/gui";
import type Phaser from "phaser";
import type { ShownScale } from "../letters";

export type WidgetObject = Phaser.GameObjects.GameObject &
  Phaser.GameObjects.Components.Transform &
  Phaser.GameObjects.Components.Visible;

export interface WidgetContext {
  bundle: ProjectBundle;
  shown: ShownScale;
  /** If undefined, buttons can't be clicked. */
  onAction?(widget: GuiWidget): void;
}
