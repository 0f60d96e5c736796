import { z } from "zod";
import { AnimationClipSchema } from "./animations";
import { AssetSchema } from "./assets";
import { AudioEntrySchema } from "./audio";
import { CommonEventSchema } from "./common-events";
import { DatabaseSchema } from "./database";
import { GuiLayoutSchema } from "./gui";
import { ProjectManifestSchema } from "./manifest";
import { MapStampSchema } from "./map-stamps";
import { MapSchema } from "./maps";
import { InstalledPluginSchema } from "./plugins";
import { TilesetSchema } from "./tilesets";
import { VisualThemeSchema } from "./visual-theme";

/** The language in which the texts of the records are written, so it needs no translations. */
export const SOURCE_LOCALE = "en";

const LocaleSchema = z.object({
  name: z.string().min(1).max(80),
  game: z.record(z.string().max(20_000), z.string().max(10_000)).default({}),
  ui: z.record(z.string().max(200), z.string().max(2000)).default({}),
});
export type Locale = z.infer<typeof LocaleSchema>;

/** Translations by language tag, such as "fr" or "pt-BR". */
const LocalesSchema = z.record(z.string().min(2).max(20), LocaleSchema);
export type Locales = z.infer<typeof LocalesSchema>;

/** A whole project in memory. Parsing doesn't copy the cell lists of maps. */
export const ProjectBundleSchema = z.object({
  manifest: ProjectManifestSchema,
  maps: z.array(MapSchema).min(1),
  tilesets: z.array(TilesetSchema).min(1),
  assets: z.array(AssetSchema),
  animations: z.array(AnimationClipSchema).default([]),
  mapStamps: z.array(MapStampSchema).default([]),
  visualTheme: VisualThemeSchema.optional(),
  database: DatabaseSchema,
  commonEvents: z.array(CommonEventSchema),
  gui: z.array(GuiLayoutSchema),
  audio: z.array(AudioEntrySchema),
  plugins: z.array(InstalledPluginSchema).max(60).default([]),
  locales: LocalesSchema.default({}),
});
export type ProjectBundle = z.infer<typeof ProjectBundleSchema>;
