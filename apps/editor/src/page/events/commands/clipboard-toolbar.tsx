import { Button } from "../../form/button";
import { platformKeys } from "../../form/command-key";

interface ClipboardToolbarProps {
  tickedCount: number;
  heldCount: number;
  onCopy: () => void;
  onCut: () => void;
  onPaste: () => void;
  onClear: () => void;
}

export function ClipboardToolbar(props: ClipboardToolbarProps) {
  const { tickedCount, heldCount, onCopy, onCut, onPaste, onClear } = props;
  const nothingTicked = tickedCount === 0;
  return (
    <div className="command-clipboard row" role="toolbar" aria-label="Command clipboard">
      <span className="muted ellipsis" role="status">
        {nothingTicked ? "Tick commands to cut or copy them" : `${tickedCount} selected`}
      </span>
      <Button look="quiet" small data-action="copy-commands" disabled={nothingTicked} onClick={onCopy}>
        Copy
      </Button>
      <Button look="quiet" small data-action="cut-commands" disabled={nothingTicked} onClick={onCut}>
        Cut
      </Button>
      <Button look="quiet" small data-action="paste-commands" disabled={heldCount === 0} onClick={onPaste}>
        {heldCount === 0 ? "Paste" : `Paste (${heldCount})`}
      </Button>
      <Button look="quiet" small data-action="clear-selection" disabled={nothingTicked} onClick={onClear}>
        Clear
      </Button>
      <span className="spacer" />
      <span className="command-keys ellipsis">
        Type to add · <kbd>Enter</kbd> edits · <kbd>Space</kbd> ticks · <kbd>{platformKeys("Alt+↑↓")}</kbd>{" "}
        moves
      </span>
    </div>
  );
}
