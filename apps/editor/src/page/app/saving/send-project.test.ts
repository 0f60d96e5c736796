/*
 * Checks the updates that reach the host, recorded by a fake request function. Each test first
 * sets the version that the host has, because an update names its predecessor by copyId. The
 * sender keeps the latest version between calls, so their order matters.
 */
import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { type ProjectUpdate, UNKNOWN_COPY } from "../../../bridge/operations";
import { PageCopy } from "../../../host/handlers/page-copy";
import { sendAtOnce, sendProject, startSendingFrom } from "./send-project";

it("sends only changes, or the whole project if the host lacks the previous version", async () => {
  const bundle = createSmallProject();
  const renamed = { ...bundle, manifest: { ...bundle.manifest, projectName: "Renamed" } };
  const sent: ProjectUpdate[] = [];
  const request = async (update: ProjectUpdate) => {
    sent.push(update);
    // Refuses the second update. The sender looks for UNKNOWN_COPY anywhere in the text, so the
    // words in front of it do no harm.
    if (sent.length === 2) throw new Error(`Error invoking remote method: ${UNKNOWN_COPY}`);
  };
  startSendingFrom({ rootPath: "/a", bundle, recoveryAvailable: false, copyId: "opened" });
  await sendProject(renamed, request);
  await sendProject(bundle, request);
  await sendProject(bundle, request);
  // Three calls give four updates: the refused one is sent again as a whole under the same copyId,
  // and the last call builds on that id with nothing changed.
  const [first, refused, whole, unchanged] = sent;
  expect(first).toMatchObject({ basedOn: "opened", change: { fields: [["manifest", {}]] } });
  expect(refused).toMatchObject({ basedOn: first!.copyId });
  expect(whole).toEqual({ copyId: refused!.copyId, bundle });
  expect(unchanged).toMatchObject({ basedOn: whole!.copyId, change: undefined });
});

it("sends a large change completely, before later requests, and at once when the page closes", async () => {
  const bundle = createSmallProject();
  const withTile = (tile: number) => {
    const [map, ...others] = bundle.maps;
    const ground = { ...map!.layers[0]!, data: new Array<number>(3_000_000).fill(tile) };
    return { ...bundle, maps: [{ ...map!, layers: [ground] }, ...others] };
  };
  const sent: ProjectUpdate[] = [];
  const request = async (update: ProjectUpdate) => {
    sent.push(update);
  };
  startSendingFrom({ rootPath: "/a", bundle: withTile(1), recoveryAvailable: false, copyId: "opened" });
  const requests = [sendProject(withTile(2), request), sendProject(bundle, request)];
  // Finishes both diffs synchronously, so both updates are recorded before the first await.
  sendAtOnce();
  expect(sent).toMatchObject([{ basedOn: "opened" }, { basedOn: sent[0]!.copyId }]);
  await Promise.all(requests);

  const kept = new PageCopy();
  const { copyId } = kept.opened({ rootPath: "/a", bundle: withTile(1), recoveryAvailable: false });
  // The host's copy gave the opened project an id of its own, which has to replace "opened" before
  // the change can be applied.
  const received = kept.receive({ ...sent[0]!, basedOn: copyId }) as typeof bundle;
  expect(received.maps[0]!.layers[0]!.data.every((tile) => tile === 2)).toBe(true);
});
