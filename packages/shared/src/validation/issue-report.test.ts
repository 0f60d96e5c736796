import { expect, it } from "vitest";
import { error, hint, warning } from "./issue";
import { issueReport } from "./issue-report";

it("lists errors first and counts each kind", () => {
  const issues = [
    hint("a", "Assets / A", "Unused.", "Use it."),
    error("b", "Maps", "Broken.", "Mend it."),
    warning("c", "Items / C", "Odd.", "Look."),
    error("d", "Maps", "Lost.", "Find it."),
  ];
  const report = issueReport(issues);
  expect(report.match(/Broken|Lost|Odd|Unused/g)).toEqual(["Broken", "Lost", "Odd", "Unused"]);
  expect(report.split("\n").at(-1)).toBe("2 errors, 1 warnings, 1 hints");
});
