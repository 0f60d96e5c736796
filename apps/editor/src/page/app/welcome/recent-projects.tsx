import { useEffect, useState } from "react";
import type { RecentProject } from "../../../bridge/operations";
import { RemoveButton } from "../../form/button";
import { openRecentProject, useProjectRequests } from "../opening/project-requests";

export function RecentProjects() {
  const [recents, setRecents] = useState<RecentProject[]>([]);
  const busy = useProjectRequests((state) => state.busy !== null);

  useEffect(() => {
    window.halvane.getRecentProjects().then(setRecents, () => {});
  }, []);

  function remove(path: string) {
    window.halvane.removeRecentProject(path).then(
      () => setRecents((entries) => entries.filter((entry) => entry.path !== path)),
      // If this fails, the entry stays in the list.
      () => {},
    );
  }

  return (
    <section className="welcome-recent" aria-labelledby="recent-heading">
      <span className="eyebrow">Continue</span>
      <header className="row">
        <h2 id="recent-heading">Recent Projects</h2>
        <span className="badge">{recents.length}</span>
      </header>
      {recents.length === 0 ? (
        <p className="recent-empty muted">Projects you open will appear here.</p>
      ) : (
        <ul className="recent-list">
          {recents.map(({ path, name }) => (
            <li key={path}>
              <button
                type="button"
                className="list-item"
                disabled={busy}
                title={path}
                onClick={() => openRecentProject(path)}
              >
                <strong className="ellipsis">{name}</strong>
                <small className="ellipsis ellipsis-path muted">
                  <bdi>{path}</bdi>
                </small>
              </button>
              <RemoveButton
                label={`Remove ${name} from recent projects`}
                title="Remove from list (does not delete files)"
                onClick={() => remove(path)}
              />
            </li>
          ))}
        </ul>
      )}
    </section>
  );
}
