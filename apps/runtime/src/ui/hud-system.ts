import type { ProjectBundle } from "@halvane/shared/model/bundle";
import Phaser from "phaser";
import { DEPTH } from "../visual/figures/depths";
import type { ScreenPins } from "../visual/screen/screen-pins";
import type { HudBindingSource } from "./hud-bindings";
import { LETTERING } from "./letters";
import { placeBesideWidgets } from "./prompt-place";
import { type CreatedWidget, createWidget } from "./widgets/create-widget";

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

const TEXT_STYLE: Phaser.Types.GameObjects.Text.TextStyle = {
  ...LETTERING,
  fontSize: 11,
  color: "#fff4d6",
  padding: { x: 8, y: 5 },
  lineSpacing: 3,
};
/** On a ground of its own an outline only blurs the letters. */
const PLAIN = { strokeThickness: 0 } as const;
const PANEL = { assetId: "asset-gui-panel", x: 8, y: 8, width: 370, height: 58, alpha: 0.93 } as const;
const STATUS_PLACE = { x: 13, y: 11 } as const;
const DEBUG_PLACE = { x: 8, y: 72 } as const;
const PROMPT_MARGIN = 8;

/** Health, money and prompts over the game: the project's own layout, or a line of text. */
export class HudSystem {
  readonly #scene: Phaser.Scene;
  #pins: ScreenPins | undefined;
  #objects: Phaser.GameObjects.GameObject[] = [];
  #widgets: CreatedWidget[] = [];
  #layoutId: string | undefined;
  #source: (() => HudBindingSource) | undefined;
  /** Where the layout's widgets are on the screen. */
  #widgetAreas: Phaser.Geom.Rectangle[] = [];
  #status: Phaser.GameObjects.Text | undefined;
  #debug: Phaser.GameObjects.Text | undefined;
  #prompt: Phaser.GameObjects.Text | undefined;

  constructor(scene: Phaser.Scene) {
    this.#scene = scene;
  }

  get layoutId(): string | undefined {
    return this.#layoutId;
  }

  get widgetSnapshot(): WidgetSnapshot[] {
    return this.#widgets.map(({ id, type, object }) => ({
      id,
      type,
      ...("text" in object && { text: String(object.text) }),
    }));
  }

  create(
    bundle: ProjectBundle,
    pins: ScreenPins,
    source: () => HudBindingSource,
    debugEnabled: boolean,
  ): void {
    this.#pins = pins;
    this.#source = source;
    const { width, height } = this.#scene.scale.gameSize;
    const layout = bundle.gui.find(({ screen }) => screen === "battle-hud");
    if (layout) {
      this.#layoutId = layout.id;
      this.#widgets = layout.widgets.flatMap((widget) => {
        const created = createWidget(this.#scene, widget, { bundle });
        created?.object.setPosition(widget.x, widget.y);
        return created ?? [];
      });
      const scaleX = width / layout.width;
      const scaleY = height / layout.height;
      this.#widgetAreas = layout.widgets.map(
        (widget) =>
          new Phaser.Geom.Rectangle(
            widget.x * scaleX,
            widget.y * scaleY,
            widget.width * scaleX,
            widget.height * scaleY,
          ),
      );
      const container = this.#scene.add.container(
        0,
        0,
        this.#widgets.map(({ object }) => object),
      );
      this.#pin(container.setDepth(DEPTH.hudPanel), 0, 0, scaleX, scaleY);
    } else {
      this.#createPanel();
      this.#status = this.#addText(STATUS_PLACE.x, STATUS_PLACE.y);
    }
    const debugStyle = { ...PLAIN, color: "#b6f3e1", backgroundColor: "#10151fdd" };
    this.#debug = this.#addText(DEBUG_PLACE.x, DEBUG_PLACE.y, debugStyle).setVisible(debugEnabled);
    const promptStyle = { ...PLAIN, color: "#ffd9a0", backgroundColor: "#10151fcc" };
    this.#prompt = this.#addText(width / 2, height - PROMPT_MARGIN, promptStyle);
    this.#prompt.setOrigin(0.5, 1).setVisible(false);
  }

  update({ status, battlePrompt, debug }: HudLines): void {
    if (this.#widgets.length > 0 && this.#source) {
      const source = this.#source();
      for (const widget of this.#widgets) widget.refresh?.(source);
    }
    this.#status?.setText(status);
    this.#prompt?.setVisible(battlePrompt !== undefined);
    if (battlePrompt !== undefined && battlePrompt !== this.#prompt?.text) this.#showPrompt(battlePrompt);
    if (debug !== undefined && this.#debug?.visible) this.#debug.setText(debug);
  }

  setDebugVisible(visible: boolean): void {
    this.#debug?.setVisible(visible);
  }

  destroy(): void {
    for (const object of this.#objects) object.destroy();
    this.#objects = [];
    this.#widgets = [];
  }

  #showPrompt(text: string): void {
    if (!this.#prompt) return;
    const { width, height } = this.#scene.scale.gameSize;
    const prompt = this.#prompt.setText(text);
    const x = placeBesideWidgets(prompt, this.#widgetAreas, width, height - PROMPT_MARGIN, PROMPT_MARGIN);
    this.#pins?.pin(prompt, x, height - PROMPT_MARGIN, 1, 1);
  }

  #createPanel(): void {
    const { assetId, x, y, width, height, alpha } = PANEL;
    if (!this.#scene.textures.exists(assetId)) return;
    const panel = this.#scene.add.image(0, 0, assetId).setOrigin(0).setAlpha(alpha).setDepth(DEPTH.hudPanel);
    this.#pin(panel, x, y, width / panel.width, height / panel.height);
  }

  #addText(
    x: number,
    y: number,
    style: Phaser.Types.GameObjects.Text.TextStyle = {},
  ): Phaser.GameObjects.Text {
    const text = this.#scene.add.text(0, 0, "", { ...TEXT_STYLE, ...style }).setDepth(DEPTH.hudText);
    this.#pin(text, x, y, 1, 1);
    return text;
  }

  /** Stays at its place of the screen, however near the camera is. */
  #pin(
    object: Phaser.GameObjects.Container | Phaser.GameObjects.Image | Phaser.GameObjects.Text,
    x: number,
    y: number,
    scaleX: number,
    scaleY: number,
  ): void {
    this.#objects.push(object.setScrollFactor(0));
    this.#pins?.pin(object, x, y, scaleX, scaleY);
  }
}
