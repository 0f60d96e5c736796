import type { ValidationIssue } from "./validate-project";

const SEVERITIES = { error: "errors", warning: "warnings", info: "hints" } as const;

/** Formats the issues as plain text, errors first, with the totals on the last line. */
export function issueReport(issues: readonly ValidationIssue[]): string {
  const severities = Object.keys(SEVERITIES) as (keyof typeof SEVERITIES)[];
  const grouped = severities.map((severity) => issues.filter((issue) => issue.severity === severity));
  const lines = grouped
    .flat()
    .map(
      ({ severity, location, message, suggestion }) =>
        `${severity.padEnd(8)}${location}\n        ${message}\n        ${suggestion}\n\n`,
    );
  const totals = severities.map((severity, index) => `${grouped[index]!.length} ${SEVERITIES[severity]}`);
  return `${lines.join("")}${totals.join(", ")}`;
}
