import { z } from "zod";
import type { BridgeOperation, HalvaneBridge } from "../../bridge/operations";

/** The page isn't trusted, so the arguments have the type `unknown`, and each handler validates its own. */
export type UncheckedHandlers = {
  [Operation in BridgeOperation]: (...args: unknown[]) => ReturnType<HalvaneBridge[Operation]>;
};

export const text = (maximumLength = Number.POSITIVE_INFINITY) => z.string().min(1).max(maximumLength);

/** Validates a value. Throws with the schema's own message. */
export function parseArgument<Schema extends z.ZodType>(schema: Schema, value: unknown): z.output<Schema> {
  const result = schema.safeParse(value);
  if (result.success) return result.data;
  throw new Error(
    result.error.issues
      .map((issue) => [issue.path.join("."), issue.message].filter(Boolean).join(": "))
      .join(" "),
  );
}

/** Validates the folder of the project that a request is for. */
export const projectFolder = (value: unknown) => parseArgument(text(4096), value);
