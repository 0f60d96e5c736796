import { z } from "zod";
import { HexColorSchema, IdentifierSchema } from "./identifiers";
import { RecordNameSchema } from "./record-names";

export const VisualThemeSchema = z.object({
  id: IdentifierSchema,
  name: RecordNameSchema,
  titleBackgroundAssetId: IdentifierSchema.optional(),
  logoAssetId: IdentifierSchema.optional(),
  panelAssetId: IdentifierSchema.optional(),
  buttonAssetId: IdentifierSchema.optional(),
  buttonSelectedAssetId: IdentifierSchema.optional(),
  dialoguePanelAssetId: IdentifierSchema.optional(),
  cursorAssetId: IdentifierSchema.optional(),
  shadowAssetId: IdentifierSchema.optional(),
  hpBarAssetId: IdentifierSchema.optional(),
  mpBarAssetId: IdentifierSchema.optional(),
  bossBarAssetId: IdentifierSchema.optional(),
  primaryTextColor: HexColorSchema.default("#fff4d6"),
  accentColor: HexColorSchema.default("#d9aa55"),
  dangerColor: HexColorSchema.default("#c94f55"),
});
export type VisualTheme = z.infer<typeof VisualThemeSchema>;
