import { dirname } from "node:path";

export const ROOT_FOLDER = dirname(import.meta.dirname);
