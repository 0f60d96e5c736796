/*
 * Builds a gauge as a progress bar whose fill follows a fraction. Health and mana bars can take a
 * picture from the theme, whose frame becomes the border and whose inside becomes the fill; other
 * gauges use the widget's color.
 */
import { cssUrl } from "@halvane/shared/assets/css-url";
import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { GuiWidget } from "@halvane/shared/model/gui";
import { recordsOf } from "../../core/project-records";
import { element } from "../element";

interface LayoutBar {
  element: HTMLElement;
  /** From 0 to 1. */
  show(fraction: number): void;
}

/** A gauge in a menu layout. It uses the theme's picture, if there is one. */
export function createLayoutBar(
  widget: GuiWidget,
  bundle: ProjectBundle,
  assetUrl: (assetId: string | undefined) => string | undefined,
): LayoutBar {
  const fill = element("div", "runtime-layout-bar__fill");
  fill.style.background = widget.color;
  const bar = element("div", "runtime-layout-bar", [fill]);
  bar.setAttribute("role", "progressbar");
  bar.setAttribute("aria-valuemin", "0");
  bar.setAttribute("aria-valuemax", "100");
  bar.setAttribute("aria-label", widget.name);

  const skinId = skinOf(widget, bundle);
  const address = assetUrl(skinId);
  if (skinId && address) {
    bar.classList.add("runtime-layout-bar--skinned");
    bar.prepend(element("div", "runtime-layout-bar__track"));
    dressBar(bar, cssUrl(address), recordsOf(bundle).assets.get(skinId)?.metadata);
    fill.style.background = "var(--gauge)";
  }
  return {
    element: bar,
    show(fraction) {
      // Clamps before rounding, so 1.2 shows 100 and 0.456 shows 46.
      const percent = Math.round(Math.min(1, Math.max(0, fraction)) * 100);
      bar.setAttribute("aria-valuenow", String(percent));
      // A picture is clipped from the right, because a narrower fill would squeeze it.
      if (address) fill.style.clipPath = `inset(0 ${100 - percent}% 0 0)`;
      else fill.style.width = `${percent}%`;
    },
  };
}

function skinOf({ type }: GuiWidget, { visualTheme }: ProjectBundle): string | undefined {
  if (type === "hp-bar") return visualTheme?.hpBarAssetId;
  return type === "mp-bar" ? visualTheme?.mpBarAssetId : undefined;
}

type Metadata = ProjectBundle["assets"][number]["metadata"];

/**
 * Uses the picture's frame as the border and its inside as the fill. If the bounds of the inside are unknown, the
 * whole picture is stretched.
 */
function dressBar(
  bar: HTMLElement,
  picture: string,
  { width, height, gaugeFillBounds }: Partial<Metadata> = {},
) {
  bar.style.setProperty("--gauge", `${picture} 0 0 / 100% 100% no-repeat`);
  if (!width || !height || !gaugeFillBounds) return;
  const { x, y, width: innerWidth, height: innerHeight } = gaugeFillBounds;
  // In a picture of 200 by 40 whose inside is 180 by 24 at (10, 8), the right margin is 200 - 10 -
  // 180 = 10 and the bottom one 40 - 8 - 24 = 8.
  const right = width - x - innerWidth;
  const bottom = height - y - innerHeight;
  // Bounds that reach outside the picture can't form a border, so the stretched picture stays.
  if (Math.min(x, y, right, bottom) < 0) return;
  const margins = [y, right, bottom, x];
  bar.style.borderStyle = "solid";
  bar.style.borderWidth = margins.map((margin) => `${margin}px`).join(" ");
  bar.style.borderImage = `${picture} ${margins.join(" ")} fill`;
  // CSS multiplies a background percentage by the box size minus the picture size. For a start of
  // 10, an outer width of 200 and an inner one of 180, that takes 10 / 20 = 50%. Equal sizes would
  // divide by zero.
  const place = (start: number, outer: number, inner: number) =>
    outer === inner ? 0 : (start / (outer - inner)) * 100;
  const left = place(x, width, innerWidth);
  const top = place(y, height, innerHeight);
  // Enlarges the picture until its inside covers the fill: 200 / 180 gives about 111% in width.
  const size = `${(width / innerWidth) * 100}% ${(height / innerHeight) * 100}%`;
  bar.style.setProperty("--gauge", `${picture} ${left}% ${top}% / ${size} no-repeat`);
}
