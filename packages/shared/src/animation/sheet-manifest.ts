import { z } from "zod";
import type { AnimationClip } from "../model/animations";
import type { Asset } from "../model/assets";
import { cellCapacity, cellPosition, type SheetSize, spriteSheetGrid } from "./sheet-grid";

/** The current format version. */
export const SHEET_MANIFEST_VERSION = 1;

const cell = z.int().min(0);
const size = z.int().min(1);
const requiredText = z.string().min(1);

const ManifestClipSchema = z.object({
  id: z.string(),
  action: z.string(),
  direction: z.string(),
  loop: z.boolean(),
  mirrorSource: z.string().optional(),
  frames: z.array(z.object({ cell, durationMs: z.number().min(0) })),
});

const ManifestCellSchema = z.object({ index: cell, x: cell, y: cell, usedBy: z.array(z.string()) });

/** The JSON file next to an exported sheet. It tells artists what each cell is used for. */
export const SheetManifestSchema = z.object({
  formatVersion: z.int().min(1),
  asset: z.object({ id: requiredText, name: z.string(), file: requiredText }),
  exportedAt: z.string(),
  sheet: z.object({ width: size, height: size }),
  grid: z.object({ frameWidth: size, frameHeight: size, columns: size, rows: size }),
  /** The position of the feet in a cell. */
  origin: z.object({ x: z.number(), y: z.number() }).optional(),
  clips: z.array(ManifestClipSchema),
  cells: z.array(ManifestCellSchema),
  unusedCells: z.array(cell),
});
export type SheetManifest = z.infer<typeof SheetManifestSchema>;

/** A readable name for a clip's frame, such as "attack.east#2". */
export function frameLabel({ action, direction }: AnimationClip, position: number): string {
  return `${action}.${direction}#${position + 1}`;
}

interface SheetContents {
  asset: Asset;
  clips: readonly AnimationClip[];
  sheetSize: SheetSize;
  /** ISO 8601, UTC. */
  exportedAt: string;
}

export function buildSheetManifest({ asset, clips, sheetSize, exportedAt }: SheetContents): SheetManifest {
  const grid = spriteSheetGrid(asset, sheetSize);
  const users = cellUsers(clips);
  const { originX, originY } = asset.metadata;
  return {
    formatVersion: SHEET_MANIFEST_VERSION,
    asset: { id: asset.id, name: asset.name, file: asset.path.split("/").at(-1)! },
    exportedAt,
    sheet: { width: sheetSize.width, height: sheetSize.height },
    grid,
    ...(originX !== undefined && originY !== undefined && { origin: { x: originX, y: originY } }),
    clips: clips.map(({ id, action, direction, loop, mirrorSource, frames }) => ({
      id,
      action,
      direction,
      loop,
      ...(mirrorSource !== undefined && { mirrorSource }),
      frames: frames.map(({ frame, durationMs }) => ({ cell: frame, durationMs })),
    })),
    cells: [...users.keys()]
      .sort((a, b) => a - b)
      .map((index) => ({ index, ...cellPosition(grid, index), usedBy: users.get(index)! })),
    unusedCells: Array.from({ length: cellCapacity(grid) }, (_, index) => index).filter(
      (index) => !users.has(index),
    ),
  };
}

/** The frames that use each cell, in the order of the clips. */
function cellUsers(clips: readonly AnimationClip[]): Map<number, string[]> {
  const users = new Map<number, string[]>();
  for (const clip of clips) {
    clip.frames.forEach(({ frame }, position) => {
      users.set(frame, [...(users.get(frame) ?? []), frameLabel(clip, position)]);
    });
  }
  return users;
}

export const serializeSheetManifest = (manifest: SheetManifest) => `${JSON.stringify(manifest, null, 2)}\n`;

/** Returns undefined if the text isn't a manifest. The sheet can then still be replaced, without a manifest. */
export function parseSheetManifest(text: string): SheetManifest | undefined {
  try {
    return SheetManifestSchema.safeParse(JSON.parse(text)).data;
  } catch {
    return undefined;
  }
}
