import { Button } from "../../form/button";

/** A notice at the top of the editor that stays until the author closes it. */
export function ClosableNotice({ text, onClose }: { text: string; onClose: () => void }) {
  return (
    <div className="save-failure row" role="alert">
      <span className="selectable">{text}</span>
      <Button small onClick={onClose}>
        Close
      </Button>
    </div>
  );
}
