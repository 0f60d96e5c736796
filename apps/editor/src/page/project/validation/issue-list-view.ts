import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { openTool } from "../../store/open-tool";
import { createViewState } from "../../view-state/create-view-state";

export type IssueFilter = "all" | "error" | "warning";

interface IssueListView {
  filter: IssueFilter;
  /** The id of the issue that was opened last. */
  currentId: string;
  /** Whether the list has to scroll to the issue, because another tool has opened it. */
  isWanted: boolean;
}

export const useIssueListView = createViewState<IssueListView>({
  filter: "all",
  currentId: "",
  isWanted: false,
});

export const matches = (filter: IssueFilter, { severity }: ValidationIssue) =>
  filter === "all" || filter === severity;

/** Opens the Validation tool and shows this issue. */
export function showIssue(issue: ValidationIssue): void {
  const { filter } = useIssueListView.getState();
  useIssueListView.setState({
    filter: matches(filter, issue) ? filter : "all",
    currentId: issue.id,
    isWanted: true,
  });
  openTool("validation");
}
