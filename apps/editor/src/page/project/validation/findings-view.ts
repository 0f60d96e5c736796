import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { openTool } from "../../store/open-tool";
import { createViewState } from "../../view-state/create-view-state";

export type FindingFilter = "all" | "error" | "warning";

interface FindingsView {
  filter: FindingFilter;
  /** The id of the issue that was opened last. */
  currentId: string;
  /** Whether the list has to scroll to the issue, because another tool has opened it. */
  isWanted: boolean;
}

export const useFindingsView = createViewState<FindingsView>({
  filter: "all",
  currentId: "",
  isWanted: false,
});

export const matches = (filter: FindingFilter, { severity }: ValidationIssue) =>
  filter === "all" || filter === severity;

/** Opens the Validation tool and shows this issue. */
export function showFinding(issue: ValidationIssue): void {
  const { filter } = useFindingsView.getState();
  useFindingsView.setState({
    filter: matches(filter, issue) ? filter : "all",
    currentId: issue.id,
    isWanted: true,
  });
  openTool("validation");
}
