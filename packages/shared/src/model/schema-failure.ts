import type { z } from "zod";
import { HalvError } from "./halv-error";
import { describeValueFault } from "./value-faults";

const NAMED_FAILURES = 3;
/** In a damaged file, a record's name can be as long as the file. */
const LONGEST_SHOWN_NAME = 80;

/** Parses a value. The error names the invalid records and fields, so that the author can find them. */
export function parseNamingRecords<Schema extends z.ZodType>(
  schema: Schema,
  value: unknown,
  subject: string,
): z.output<Schema> {
  const result = schema.safeParse(value, { error: describeValueFault });
  if (result.success) return result.data;
  const issues = oneIssuePerValue(result.error.issues);
  const named = issues.slice(0, NAMED_FAILURES).map((issue) => describeIssue(value, issue));
  const others = issues.length - named.length;
  throw new HalvError(
    "VALIDATION_FAILED",
    `${subject} has a value that the editor cannot use. ${named.join(" ")}${others > 0 ? ` And ${others} more.` : ""}`,
    "Correct the named field and try again.",
    result.error.message,
  );
}

/** Keeps one issue for each value, because an empty id breaks two rules but needs only one correction. */
export function oneIssuePerValue(issues: readonly z.core.$ZodIssue[]): z.core.$ZodIssue[] {
  return issues.filter(({ path }, index, all) => path.join("/") !== all[index - 1]?.path.join("/"));
}

function describeIssue(value: unknown, issue: z.core.$ZodIssue): string {
  const place = describePlace(value, issue.path);
  const message = /[.!?]$/.test(issue.message) ? issue.message : `${issue.message}.`;
  return place === "" ? message : `${place}: ${message}`;
}

/** Describes a path in words, such as: maps / "Old Mill" / events / "Chest" / interactionRange */
export function describePlace(value: unknown, keys: readonly PropertyKey[]): string {
  let current = value;
  return keys
    .map((key) => {
      current = isKeyed(current) && Object.hasOwn(current, key) ? current[key] : undefined;
      return typeof key === "number" ? (recordName(current) ?? `number ${key + 1}`) : String(key);
    })
    .join(" / ");
}

function recordName(value: unknown): string | undefined {
  if (!isKeyed(value)) return undefined;
  const name = [value.name, value.id].find((text) => typeof text === "string" && text !== "");
  if (typeof name !== "string") return undefined;
  return `"${name.length > LONGEST_SHOWN_NAME ? `${name.slice(0, LONGEST_SHOWN_NAME)}…` : name}"`;
}

function isKeyed(value: unknown): value is Record<PropertyKey, unknown> {
  return typeof value === "object" && value !== null;
}
