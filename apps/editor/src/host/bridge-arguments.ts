import { AssetCategorySchema } from "@halvane/shared/model/assets";
import { z } from "zod";

/** The rules for what the page sends. The host checks every argument itself. */
export const text = (maximumLength?: number) =>
  maximumLength === undefined ? z.string().min(1) : z.string().min(1).max(maximumLength);

const MAX_BASE64_LENGTH = 64 * 1024 * 1024;
export const MAX_SIDECAR_LENGTH = 4 * 1024 * 1024;

export const Base64Schema = text(MAX_BASE64_LENGTH).regex(/^[A-Za-z0-9+/]+=*$/, "Expected base64.");
export const CategorySchema = AssetCategorySchema;
export const CreatedPngCategorySchema = z.enum(["sprites", "portraits"]);
export const StarterAssetIdsSchema = z.array(text(160)).max(1000);
export const UpdateAnswerSchema = z.enum(["granted", "declined"]);
export const ExpectedRootSchema = text(4096).optional();

/** Refuses a value that breaks its rule, with the rule's own description. */
export function parseArgument<Schema extends z.ZodType>(schema: Schema, value: unknown): z.output<Schema> {
  const result = schema.safeParse(value);
  if (result.success) return result.data;
  throw new Error(
    result.error.issues
      .map((issue) => [issue.path.join("."), issue.message].filter(Boolean).join(": "))
      .join(" "),
  );
}
