import { createSmallProject } from "@halvane/shared/fixtures/small-project";
import { expect, it } from "vitest";
import { type ProjectUpdate, UNKNOWN_COPY } from "../../../bridge/operations";
import { sendProject, startSendingFrom } from "./send-project";

it("sends what changed, and the whole project when the host lacks the one before", async () => {
  const bundle = createSmallProject();
  const renamed = { ...bundle, manifest: { ...bundle.manifest, projectName: "Renamed" } };
  const sent: ProjectUpdate[] = [];
  const request = async (update: ProjectUpdate) => {
    sent.push(update);
    if (sent.length === 2) throw new Error(`Error invoking remote method: ${UNKNOWN_COPY}`);
  };
  startSendingFrom({ rootPath: "/a", bundle, recoveryAvailable: false, copyId: "opened" });
  await sendProject(renamed, request);
  await sendProject(bundle, request);
  await sendProject(bundle, request);
  const [first, refused, whole, unchanged] = sent;
  expect(first).toMatchObject({ basedOn: "opened", change: { fields: [["manifest", {}]] } });
  expect(refused).toMatchObject({ basedOn: first!.copyId });
  expect(whole).toEqual({ copyId: refused!.copyId, bundle });
  expect(unchanged).toMatchObject({ basedOn: whole!.copyId, change: undefined });
});
