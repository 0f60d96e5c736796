import { useShallow } from "zustand/react/shallow";
import { DATABASE_CATEGORIES, type DatabaseCategory } from "../../store/database-categories";
import { useEditorStore } from "../../store/editor-store";
import { useProject } from "../fields/record-form";

export function CategoryList({ active }: { active: DatabaseCategory }) {
  const counts = useProject(
    useShallow(({ database }) => DATABASE_CATEGORIES.map(({ id }) => database[id].length)),
  );
  return (
    <nav className="database-categories stack" aria-label="Database categories">
      <header>
        <span className="eyebrow">Project database</span>
        <h2>Categories</h2>
      </header>
      {DATABASE_CATEGORIES.map(({ id, label }, index) => (
        <button
          key={id}
          type="button"
          className="list-item"
          aria-current={id === active.id}
          onClick={() => useEditorStore.getState().setDatabaseCategory(id)}
        >
          <span className="ellipsis">{label}</span>
          <span className="badge">{counts[index]}</span>
        </button>
      ))}
    </nav>
  );
}
