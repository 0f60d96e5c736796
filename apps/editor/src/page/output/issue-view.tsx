import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { ValidationIssue } from "@halvane/shared/validation/validate-project";
import { useRef } from "react";
import { clearMissingPicture } from "../project/validation/clear-missing-picture";
import { showIssue } from "../project/validation/issue-list-view";
import { issueNavigation } from "../project/validation/issue-navigation";
import { remedyOf } from "../project/validation/remedy";
import { useEditorStore } from "../store/editor-store";
import { useVirtualRows } from "../view-state/virtual-rows";

const ROW_HEIGHT_PIXELS = 24;

export function IssueView() {
  const issues = useEditorStore((state) => state.validationIssues);
  if (issues.length > 0) return <IssueLines issues={issues} />;
  return (
    <p className="dock-line level-success">
      <span aria-hidden="true">✓</span> No validation issues.
    </p>
  );
}

/** The issues as a virtual list, one line each: a big project can have thousands. */
function IssueLines({ issues }: { issues: ValidationIssue[] }) {
  const bundle = useEditorStore((state) => state.openedProject?.bundle);
  const list = useRef<HTMLUListElement>(null);
  const rows = useVirtualRows(list, "dock issues", {
    count: issues.length,
    estimateSize: () => ROW_HEIGHT_PIXELS,
    overscan: 10,
  });

  return (
    <ul className="dock-lines dock-scroll" aria-label="Validation issues" ref={list}>
      <li aria-hidden="true" style={{ height: rows.getTotalSize() }} />
      {rows.getVirtualItems().map(({ index, start }) => {
        const issue = issues[index]!;
        const { severity, location, message } = issue;
        const open = bundle && issueAction(bundle, issue);
        return (
          <li
            key={index}
            className={`dock-line dock-row level-${severity}`}
            style={{ transform: `translateY(${start}px)` }}
            title={`${location} · ${message}`}
          >
            <span className="dock-level">{severity}</span>
            <button type="button" className="dock-issue ellipsis" disabled={!open} onClick={open}>
              <strong>{location}</strong> · {message}
            </button>
          </li>
        );
      })}
    </ul>
  );
}

/**
 * Returns a function for clicks on an issue: it opens the record's form, or Validation if the issue has a fix button
 * there. Returns undefined if there is neither. The fix is only looked up on click, because looking it up for all
 * visible issues would slow down typing.
 */
function issueAction(bundle: ProjectBundle, issue: ValidationIssue): (() => void) | undefined {
  const openRecord = issueNavigation(bundle, issue);
  if (!openRecord && !clearMissingPicture(issue)) return undefined;
  return () => (remedyOf(bundle, issue) || !openRecord ? showIssue(issue) : openRecord());
}
