import { z } from "zod";
import type { BridgeOperation, HalvaneBridge } from "../../bridge/operations";

/** The page is not trusted: every argument arrives unchecked, and each handler names its own rules. */
export type UncheckedHandlers = {
  [Operation in BridgeOperation]: (...args: unknown[]) => ReturnType<HalvaneBridge[Operation]>;
};

export const text = (maximumLength = Number.POSITIVE_INFINITY) => z.string().min(1).max(maximumLength);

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

/** Of the project that the page means. */
export const projectFolder = (value: unknown) => parseArgument(text(4096), value);
