import type { z } from "zod";

/** The fields that can be invalid, with their label and wizard step. */
const FIELDS: Record<string, { label: string; step: number }> = {
  projectName: { label: "Project name", step: 0 },
  gameTitle: { label: "Game title", step: 0 },
  developer: { label: "Developer name", step: 0 },
  "resolution.width": { label: "Width", step: 1 },
  "resolution.height": { label: "Height", step: 1 },
  maxActiveParty: { label: "Maximum active party", step: 2 },
  maxReserveParty: { label: "Maximum reserve party", step: 2 },
};

/** Describes the first validation error, with the step where it can be fixed. */
export function describeFirstIssue(issues: z.core.$ZodIssue[]): { message: string; step?: number } {
  const issue = issues[0];
  if (!issue) return { message: "Check the form." };
  const field = FIELDS[issue.path.join(".")];
  return field ? { message: `${field.label}: ${issue.message}`, step: field.step } : issue;
}
