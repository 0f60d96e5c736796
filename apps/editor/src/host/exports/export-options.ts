import { z } from "zod";
import { DESKTOP_PLATFORMS } from "../../bridge/desktop-export-naming";
import type { DesktopExportOptions, WebExportOptions } from "../../bridge/operations";

export const webExportOptionsSchema = z.object({
  outputDirectory: z.string().min(1),
  developmentBuild: z.boolean(),
  includeDebugTools: z.boolean(),
  includeSourceMaps: z.boolean(),
}) satisfies z.ZodType<WebExportOptions>;

export const desktopExportOptionsSchema = webExportOptionsSchema.extend({
  platform: z.enum(DESKTOP_PLATFORMS),
  desktopRuntimePath: z.string().min(1).max(4096).optional(),
}) satisfies z.ZodType<DesktopExportOptions>;

/** Release builds never include debug tools. */
export function hasDebugTools(options: WebExportOptions): boolean {
  return options.developmentBuild && options.includeDebugTools;
}
