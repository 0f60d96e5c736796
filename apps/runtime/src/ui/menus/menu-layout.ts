/*
 * Places a menu screen inside a layout that the project defines. Rendering creates the widgets
 * once and collects a paint function for those whose text or gauge can change; the wrapped screen
 * runs these when it opens, resumes or is redrawn. Texts and gauges are blank until the first
 * refresh, so a caller that renders a layout directly has to refresh it, and to destroy it at the
 * end to stop the size observer.
 */
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import {
  type GuiLayout,
  type GuiScreen,
  type GuiWidget,
  type GuiWidgetType,
  parseAssetBinding,
} from "@halvane/shared/model/gui";
import { element } from "../element";
import { fitLabel } from "./label-fit";
import { createLayoutBar } from "./layout-bar";
import type { MenuScreen } from "./menu-stack";
import { REDRAWN } from "./screen-content";
import "./menu-layout.css";

export interface MenuLayoutContext {
  bundle: ProjectBundle;
  /** Returns the binding's current value, or else the fallback. */
  text(binding: string, fallback: string): string;
  /** From 0 to 1. */
  fraction(binding: string): number;
  assetUrl(assetId: string | undefined): string | undefined;
}

interface RenderedMenuLayout {
  element: HTMLElement;
  /** Contains the screen. */
  content: HTMLElement;
  refresh(): void;
  destroy(): void;
}

/** The first widget of these types in a layout contains the screen. */
export const CONTENT_SLOT_TYPES: readonly GuiWidgetType[] = ["grid", "scroll-container", "list"];

export function findMenuLayout({ gui }: ProjectBundle, screen: GuiScreen): GuiLayout | undefined {
  // If several layouts are meant for the same screen, the first one wins.
  return gui.find((layout) => layout.screen === screen);
}

/** Shows the screen in the project's own layout, if there is one. The screen's behavior stays the same. */
export function withMenuLayout(
  screen: MenuScreen,
  layoutScreen: GuiScreen,
  context: MenuLayoutContext,
): MenuScreen {
  const layout = findMenuLayout(context.bundle, layoutScreen);
  if (!layout) return screen;
  const rendered = renderMenuLayout(layout, context);
  // Moves the screen's own element into the layout, so its listeners and state go along.
  rendered.content.append(screen.element);
  const host = element("div", "runtime-layout-host", [rendered.element]);
  host.dataset.layoutScreen = layoutScreen;
  // Repaints when the screen inside was redrawn, so that texts and gauges follow what the player
  // did there.
  host.addEventListener(REDRAWN, rendered.refresh);
  // Keeps the screen's other members, such as its cursor handling, and replaces the element and
  // three hooks. The replaced hooks still call the screen's own ones, after the layout has done
  // its part.
  return {
    ...screen,
    element: host,
    onOpen() {
      rendered.refresh();
      screen.onOpen?.();
    },
    onResume() {
      rendered.refresh();
      screen.onResume?.();
    },
    onClose() {
      rendered.destroy();
      screen.onClose?.();
    },
  };
}

export function renderMenuLayout(layout: GuiLayout, context: MenuLayoutContext): RenderedMenuLayout {
  const root = element("div", "runtime-layout");
  root.dataset.layoutId = layout.id;
  root.style.setProperty("--layout-ratio", String(layout.width / layout.height));
  const paints: (() => void)[] = [];
  const labels: HTMLElement[] = [];
  let content: HTMLElement | undefined;
  for (const widget of layout.widgets) {
    const box = positioned(widget, layout);
    root.append(box);
    if (CONTENT_SLOT_TYPES.includes(widget.type)) {
      box.classList.add("runtime-layout__content");
      // Later widgets of these types keep their box, but it stays empty.
      content ??= box;
    } else {
      paints.push(...fillBox(box, widget, context, labels));
    }
  }
  // A layout without a slot for the screen gets one of its own, after all widgets, so that the
  // screen is still shown.
  if (!content) {
    content = element("div", "runtime-layout__content runtime-layout__content--implicit");
    root.append(content);
  }
  // Fit the labels whenever a button's size changes, because a button has no size at first, and is resized with the
  // window.
  const sizes = new ResizeObserver(() => labels.forEach(fitLabel));
  // Observes the button and not the label, because fitting changes the label's own size. The
  // parent exists, since fillBox puts each label into a button before collecting it.
  for (const label of labels) sizes.observe(label.parentElement!);
  return {
    element: root,
    content,
    refresh() {
      for (const paint of paints) paint();
    },
    destroy: () => sizes.disconnect(),
  };
}

/** Positions the widget in percent of the layout, so that it fits any size. */
export function positioned(widget: GuiWidget, { width, height }: GuiLayout): HTMLElement {
  const box = element("div", `runtime-layout-widget runtime-layout-widget--${widget.type}`);
  box.dataset.widgetId = widget.id;
  box.dataset.widgetType = widget.type;
  // A widget at x = 480 in a layout 1920 wide gets 25%.
  box.style.left = `${(widget.x / width) * 100}%`;
  box.style.top = `${(widget.y / height) * 100}%`;
  box.style.width = `${(widget.width / width) * 100}%`;
  box.style.height = `${(widget.height / height) * 100}%`;
  return box;
}

/** Returns functions that update the widget when the game's state has changed. */
function fillBox(
  box: HTMLElement,
  widget: GuiWidget,
  context: MenuLayoutContext,
  labels: HTMLElement[],
): (() => void)[] {
  // Adds the widget's elements to the box and appends button labels to the caller's list for the
  // size observer. Widgets that don't change after rendering return no functions.
  const { type, binding, text, color, action } = widget;
  switch (type) {
    case "panel":
      box.style.borderColor = color;
      return [];
    case "tab-bar":
      box.classList.add("runtime-layout__tabs");
      return [];
    case "text":
    case "list-item": {
      const line = element("span", "runtime-layout__text");
      line.style.color = color;
      box.append(line);
      // A string becomes a text node here, so markup in a value is shown as plain characters.
      return [() => line.replaceChildren(context.text(binding, text))];
    }
    case "button": {
      const label = element("span", "runtime-layout__label");
      const button = element("button", "", [label]);
      button.type = "button";
      button.dataset.widgetAction = action;
      box.append(button);
      labels.push(label);
      return [
        () => {
          label.textContent = context.text(binding, text);
          // A new text can need another size while the button keeps its own, and then the size
          // observer doesn't run.
          fitLabel(label);
        },
      ];
    }
    case "image":
    case "icon":
    case "portrait": {
      // Read once while rendering, so a refresh doesn't change the picture. Without an address the
      // box stays empty.
      const address = context.assetUrl(parseAssetBinding(binding));
      if (!address) return [];
      const picture = element("img", "runtime-layout__picture");
      picture.src = address;
      picture.alt = text;
      box.append(picture);
      return [];
    }
    case "hp-bar":
    case "mp-bar":
    case "progress-bar": {
      const bar = createLayoutBar(widget, context.bundle, context.assetUrl);
      box.append(bar.element);
      return [() => bar.show(context.fraction(binding))];
    }
    default:
      return [];
  }
}
