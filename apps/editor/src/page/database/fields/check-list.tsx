import { memo } from "react";
import { Checkbox } from "../../form/controls";

interface CheckListProps {
  records: readonly { id: string; name: string }[];
  checked: readonly string[];
  /** The same function each time, so that only the box that was pressed is drawn again. */
  onToggle: (id: string, isChecked: boolean) => void;
}

/** A box for each record, ticked for those that are in a list of ids. */
export function CheckList({ records, checked, onToggle }: CheckListProps) {
  const ticked = new Set(checked);
  return (
    <div className="check-list">
      {records.map(({ id, name }) => (
        <RecordBox key={id} id={id} name={name} isChecked={ticked.has(id)} onToggle={onToggle} />
      ))}
    </div>
  );
}

interface RecordBoxProps {
  id: string;
  name: string;
  isChecked: boolean;
  onToggle: CheckListProps["onToggle"];
}

const RecordBox = memo(function RecordBox({ id, name, isChecked, onToggle }: RecordBoxProps) {
  return <Checkbox label={name} checked={isChecked} onChange={(isTicked) => onToggle(id, isTicked)} />;
});

/** The list with an id added at its end, or with every mention of it removed. */
export function toggled(ids: readonly string[], id: string, isChecked: boolean): string[] {
  return isChecked ? [...new Set([...ids, id])] : ids.filter((other) => other !== id);
}
