import { useMemo, useState } from "react";
import type { AssetImage } from "../../images/asset-image";
import { dropSession, type PaintSession, paintSession } from "./paint-session";

/** The sheet as it is being painted, while it is, and the way back to its file. */
export function usePaintSession(
  key: string,
  picture: AssetImage | undefined,
): { session: PaintSession | undefined; revert: () => void } {
  const [reverted, setReverted] = useState(0);
  const session = useMemo(() => {
    void reverted;
    return picture && paintSession(key, picture);
  }, [key, picture, reverted]);
  return {
    session,
    revert() {
      dropSession(key);
      setReverted(reverted + 1);
    },
  };
}
