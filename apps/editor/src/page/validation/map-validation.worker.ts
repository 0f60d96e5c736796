import { createMapValidationHandler, type MapValidationRequest } from "./map-validation-handler";

const answer = createMapValidationHandler();

self.onmessage = ({ data }: MessageEvent<MapValidationRequest>) => {
  const reply = answer(data);
  if (reply) self.postMessage(reply);
};
