import { describeValueFault } from "@halvane/shared/model/value-faults";
import type { z } from "zod";

/** Validates a record. Returns readable error messages by the path of the value, such as "stats.attack". */
export function recordFaults(schema: z.ZodType, record: unknown): ReadonlyMap<string, string> {
  const issues = schema.safeParse(record, { error: describeValueFault }).error?.issues ?? [];
  return new Map(issues.map(({ path, message }) => [path.join("."), message]));
}
