import { Checkbox } from "../../form/controls";

interface CheckListProps {
  records: readonly { id: string; name: string }[];
  checked: readonly string[];
  onToggle: (id: string, isChecked: boolean) => void;
}

/** A box for each record, ticked for those that are in a list of ids. */
export function CheckList({ records, checked, onToggle }: CheckListProps) {
  return (
    <div className="check-list">
      {records.map(({ id, name }) => (
        <Checkbox
          key={id}
          label={name}
          checked={checked.includes(id)}
          onChange={({ target }) => onToggle(id, target.checked)}
        />
      ))}
    </div>
  );
}

/** The list with an id added at its end, or with every mention of it removed. */
export function toggled(ids: readonly string[], id: string, isChecked: boolean): string[] {
  return isChecked ? [...new Set([...ids, id])] : ids.filter((other) => other !== id);
}
