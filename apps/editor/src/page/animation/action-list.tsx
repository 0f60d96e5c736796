import { clipOwnerKey } from "@halvane/shared/model/animations";
import { humanize } from "@halvane/shared/text/humanize";
import { Fragment, useRef } from "react";
import { TextInput } from "../form/controls";
import { textSearch } from "../form/text-search";
import { useListMemory, useListSearch } from "../view-state/list-memory";
import { chooseClip } from "./choose-clip";
import { nearestClip, type StudioChoice } from "./studio-choice";
import { titleCase } from "./title-case";

type ActionListProps = Pick<StudioChoice, "clips" | "clip"> & { sheetId: string };

export function ActionList({ sheetId, clips, clip }: ActionListProps) {
  const [search, setSearch] = useListSearch(
    `actions ${sheetId}`,
    clip && { id: clipOwnerKey(clip) + clip.action, name: clip.action },
  );
  const list = useRef<HTMLDivElement>(null);
  useListMemory(list, `actions ${sheetId} ${search}`, clip && clipOwnerKey(clip) + clip.action);
  const isFound = textSearch(search.trim());
  const sets = [...new Set(clips.map(clipOwnerKey))].flatMap((setId) => {
    const ofSet = clips.filter((candidate) => clipOwnerKey(candidate) === setId);
    const actions = [...new Set(ofSet.map(({ action }) => action))].sort();
    const found = actions.filter(isFound);
    return found.length > 0 ? [{ setId, ofSet, found }] : [];
  });
  return (
    <aside className="action-list stack">
      <h3>Actions</h3>
      <span className="muted">{clips.length} directional clips</span>
      <TextInput
        type="search"
        placeholder="Filter actions"
        aria-label="Filter animation actions"
        value={search}
        onChange={({ target }) => setSearch(target.value)}
      />
      <div ref={list} className="action-names">
        {sets.map(({ setId, ofSet, found }) => (
          <Fragment key={setId}>
            {setId !== clipOwnerKey(clips[0]!) && <h4>{humanize(setId)}</h4>}
            {found.map((action) => (
              <button
                key={action}
                type="button"
                className="list-item"
                aria-current={clip && action === clip.action && setId === clipOwnerKey(clip)}
                onClick={() =>
                  chooseClip(sheetId, nearestClip(ofSet, { action, direction: clip?.direction ?? "south" }))
                }
              >
                <span>{titleCase(action)}</span>
                <span className="spacer" />
                <span className="badge">
                  {ofSet.filter((candidate) => candidate.action === action).length} dir
                </span>
              </button>
            ))}
          </Fragment>
        ))}
        {sets.length === 0 && <p className="panel-note">No actions match this filter.</p>}
      </div>
    </aside>
  );
}
