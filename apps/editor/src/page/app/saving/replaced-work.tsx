import { create } from "zustand";
import { Button } from "../../form/button";

/** What others had changed, too, and the author's saves have replaced: a sentence for each save. */
export const useReplacedWork = create<{ sentences: readonly string[] }>()(() => ({ sentences: [] }));

export const forgetReplacedWork = () => useReplacedWork.setState({ sentences: [] });

/** Stays in sight until the author has read it: further saves have nothing to say about it. */
export function ReplacedWorkNotice() {
  const { sentences } = useReplacedWork();
  if (sentences.length === 0) return null;
  return (
    <div className="save-failure row" role="alert">
      <span className="selectable">{sentences.join(" ")}</span>
      <Button small onClick={forgetReplacedWork}>
        Close
      </Button>
    </div>
  );
}
