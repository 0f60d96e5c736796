import { type ReactNode, useId, useState } from "react";
import { failureMessage } from "../../bridge/failure-message";
import { Button } from "./button";

interface FolderFieldProps {
  label: string;
  /** The chosen folder, or the default if none is chosen. */
  value: string;
  placeholder: string;
  help: ReactNode;
  browseLabel?: string;
  disabled?: boolean;
  /** Opens the system's folder dialog. Resolves to null if the author cancels it. */
  choose: () => Promise<string | null>;
  onChoose: (folder: string) => void;
}

/** A field for a folder that the author chooses in the system's dialog. */
export function FolderField({
  label,
  value,
  placeholder,
  help,
  browseLabel = "Browse",
  disabled,
  choose,
  onChoose,
}: FolderFieldProps) {
  const [failure, setFailure] = useState("");
  const id = useId();

  async function browse() {
    try {
      const folder = await choose();
      setFailure("");
      if (folder) onChoose(folder);
    } catch (reason) {
      setFailure(failureMessage(reason));
    }
  }

  return (
    <div className="field">
      <span className="field-label" id={id}>
        {label}
      </span>
      <div className="row">
        <input
          type="text"
          readOnly
          aria-labelledby={id}
          aria-describedby={`${id}-help`}
          placeholder={placeholder}
          value={value}
          title={value}
        />
        <Button data-once disabled={disabled} onClick={browse}>
          {browseLabel}
        </Button>
      </div>
      <small className="field-help" id={`${id}-help`}>
        {help}
      </small>
      {failure && <small className="field-error">{failure}</small>}
    </div>
  );
}
