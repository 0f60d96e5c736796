import type { Asset } from "@halvane/shared/model/assets";
import { useMemo } from "react";
import { type AssetImage, pictureWritten } from "../../images/asset-image";
import { dropSession, type PaintSession, paintSession } from "./paint-session";

/** The sheet as it is being painted, while it is, and the way back to its file. */
export function usePaintSession(
  key: string,
  { path }: Asset,
  picture: AssetImage | undefined,
): { session: PaintSession | undefined; revert: () => void } {
  const session = useMemo(() => picture && paintSession(key, picture), [key, picture]);
  return {
    session,
    revert() {
      dropSession(key);
      // Another program may have written the file: it is read again, and painting begins with what it holds.
      pictureWritten(path);
    },
  };
}
