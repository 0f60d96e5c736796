import { characterCells } from "@halvane/shared/animation/sheet-grid";
import { projectileCollisionShape } from "@halvane/shared/combat/projectile-shapes";
import type { AnimationBox } from "@halvane/shared/model/animations";
import type { Asset } from "@halvane/shared/model/assets";
import { directionVector8, type VisualDirection } from "@halvane/shared/model/directions";
import type { Point } from "@halvane/shared/model/identifiers";
import type { Skill } from "@halvane/shared/model/skills";
import type { AssetImage } from "../../../images/asset-image";
import { drawFigure } from "../../../images/draw-figure";
import { frameAt, isInFlight, type PreviewAction } from "./preview-action";
import { closeFraming, type Framing, muzzle, reachFraming, STAGE } from "./preview-framing";

/** The value of --surface-picture. */
const BACKGROUND = "#363f48";
const GRID_LINE = "#47525c";
const CAPTION = "#a3afb8";
const GRID_PIXELS = 32;
const CAPTION_HEIGHT = 35;
const BOX_COLORS = {
  attack: { line: "#f1b575", fill: "#f1b57528" },
  hurt: { line: "#7edbbb", fill: "#7edbbb14" },
};
/** The assumed size of a projectile without a picture. */
const DEFAULT_PROJECTILE_PIXELS = 12;

export interface PreviewScene {
  action: PreviewAction;
  skill: Skill;
  facing: VisualDirection;
  /** Includes the sheets of the clip and its layers. */
  assets: readonly Asset[];
  images: ReadonlyMap<string, AssetImage>;
  showBoxes: boolean;
  showFullReach: boolean;
}

export function drawPreview(context: CanvasRenderingContext2D, scene: PreviewScene, elapsedMs: number): void {
  const { action, assets, facing, images } = scene;
  context.fillStyle = BACKGROUND;
  context.fillRect(0, 0, STAGE.width, STAGE.height);
  const frame = action.clip.frames[frameAt(action, elapsedMs)];
  const sheet = assets.find(({ id }) => id === action.clip.assetId);
  if (!frame || !sheet) return;
  context.lineWidth = 1;

  const body = images.get(sheet.id)?.image;
  const figure = characterCells(sheet, body);
  const start = muzzle(action, figure, facing);
  const distance = action.release ? (action.speed * action.lifetimeMs) / 1000 : 0;
  const framing = scene.showFullReach
    ? reachFraming(figure, along(start, facing, distance))
    : closeFraming(figure, facing);
  drawGrid(context, framing);

  const stand = { ...framing, mirrored: action.clip.mirrored === true };
  const layers = (action.clip.overlays ?? []).flatMap((overlay) => {
    const asset = assets.find(({ id }) => id === overlay.assetId);
    const image = images.get(overlay.assetId)?.image;
    return asset && image ? [{ overlay, asset, image }] : [];
  });
  drawFigure(context, { image: body, sheet: figure, facing, layers }, frame.frame, stand);

  if (scene.showBoxes && elapsedMs < action.clipMs) drawBoxes(context, frame.boxes, framing);
  if (action.release && isInFlight(action, elapsedMs)) {
    const travel = ((elapsedMs - action.release.atMs) / 1000) * action.speed;
    drawProjectile(context, scene, along(start, facing, travel), framing);
  }
  context.fillStyle = CAPTION;
  context.font = "12px system-ui, sans-serif";
  context.fillText(`${framing.scale.toFixed(1)}× preview · ${GRID_PIXELS} px grid`, 18, 23);
}

function along(start: Point, facing: VisualDirection, distance: number): Point {
  const { x, y } = directionVector8(facing);
  return { x: start.x + x * distance, y: start.y + y * distance };
}

function drawGrid(context: CanvasRenderingContext2D, { scale, feet }: Framing): void {
  const step = Math.max(8, GRID_PIXELS * scale);
  context.fillStyle = GRID_LINE;
  for (let x = feet.x % step; x < STAGE.width; x += step) {
    context.fillRect(Math.round(x), CAPTION_HEIGHT, 1, STAGE.height - CAPTION_HEIGHT);
  }
  for (let y = feet.y % step; y < STAGE.height; y += step) {
    if (y >= CAPTION_HEIGHT) context.fillRect(0, Math.round(y), STAGE.width, 1);
  }
}

function drawBoxes(
  context: CanvasRenderingContext2D,
  boxes: readonly AnimationBox[],
  framing: Framing,
): void {
  for (const { kind, shape } of boxes) {
    if (kind !== "attack" && kind !== "hurt") continue;
    const corner =
      shape.shape === "circle"
        ? shape
        : { ...shape, x: shape.x - shape.width / 2, y: shape.y - shape.height / 2 };
    traceShape(context, corner, framing);
    context.fillStyle = BOX_COLORS[kind].fill;
    context.fill();
    context.strokeStyle = BOX_COLORS[kind].line;
    context.stroke();
  }
}

type Outline = ReturnType<typeof projectileCollisionShape>;

/** Circles are positioned by their center, rectangles by their top left corner. */
function traceShape(context: CanvasRenderingContext2D, shape: Outline, { scale, feet }: Framing): void {
  const x = feet.x + shape.x * scale;
  const y = feet.y + shape.y * scale;
  context.beginPath();
  if (shape.shape === "circle") context.arc(x, y, shape.radius * scale, 0, 2 * Math.PI);
  else context.rect(x, y, shape.width * scale, shape.height * scale);
}

function drawProjectile(
  context: CanvasRenderingContext2D,
  { action, skill, facing, images, showBoxes }: PreviewScene,
  at: Point,
  framing: Framing,
): void {
  const { scale, feet } = framing;
  const { x, y } = directionVector8(facing);
  const angle = Math.atan2(y, x);
  const image = images.get(action.projectileAssetId ?? "")?.image;
  const { width, height } = image ?? { width: DEFAULT_PROJECTILE_PIXELS, height: DEFAULT_PROJECTILE_PIXELS };
  if (image) {
    context.save();
    context.imageSmoothingEnabled = false;
    context.translate(feet.x + at.x * scale, feet.y + at.y * scale);
    context.rotate(angle);
    context.scale(scale, scale);
    context.drawImage(image, -width / 2, -height / 2);
    context.restore();
  }
  if (!showBoxes) return;
  // As in the game, the collision body is smaller than the picture.
  const bodyWidth = Math.max(6, width * 0.65);
  const bodyHeight = Math.max(6, height * 0.55);
  traceShape(context, projectileCollisionShape(skill, at.x, at.y, angle, bodyWidth, bodyHeight), framing);
  context.strokeStyle = BOX_COLORS.attack.line;
  context.stroke();
}
