import { useState } from "react";
import { TextInput } from "../form/controls";
import { chooseClip } from "./choose-clip";
import { nearestClip, type StudioChoice } from "./studio-choice";
import { titleCase } from "./title-case";

type ActionListProps = Pick<StudioChoice, "clips" | "clip"> & { sheetId: string };

export function ActionList({ sheetId, clips, clip }: ActionListProps) {
  const [search, setSearch] = useState("");
  const wanted = search.trim().toLowerCase();
  const actions = [...new Set(clips.map(({ action }) => action))].sort();
  const found = actions.filter((action) => action.toLowerCase().includes(wanted));
  return (
    <aside className="action-list">
      <h3>Actions</h3>
      <span className="muted">{clips.length} directional clips</span>
      <TextInput
        type="search"
        placeholder="Filter actions"
        aria-label="Filter animation actions"
        value={search}
        onChange={({ target }) => setSearch(target.value)}
      />
      <div className="action-names">
        {found.map((action) => (
          <button
            key={action}
            type="button"
            className="list-item"
            aria-current={action === clip?.action}
            onClick={() =>
              chooseClip(sheetId, nearestClip(clips, { action, direction: clip?.direction ?? "south" }))
            }
          >
            <span className="ellipsis">{titleCase(action)}</span>
            <span className="spacer" />
            <span className="badge">
              {clips.filter((candidate) => candidate.action === action).length} dir
            </span>
          </button>
        ))}
        {found.length === 0 && <p className="panel-note">No actions match this filter.</p>}
      </div>
    </aside>
  );
}
