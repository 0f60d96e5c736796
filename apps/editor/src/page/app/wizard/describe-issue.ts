import type { z } from "zod";

const FIELD_LABELS: Record<string, string> = {
  projectName: "Project name",
  gameTitle: "Game title",
  developer: "Developer name",
  "resolution.width": "Width",
  "resolution.height": "Height",
  maxActiveParty: "Maximum active party",
  maxReserveParty: "Maximum reserve party",
};

/** The first thing that is wrong with the options, with the field's name as the form shows it. */
export function describeFirstIssue(issues: z.core.$ZodIssue[]): string {
  const issue = issues[0];
  if (!issue) return "Check the form.";
  const label = FIELD_LABELS[issue.path.join(".")];
  return label ? `${label}: ${issue.message}` : issue.message;
}
