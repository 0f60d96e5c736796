import { z } from "zod";

/** A colour in a character or creature design: #rgb, #rrggbb or #rrggbbaa. */
export const DesignColorSchema = z
  .string()
  .regex(/^#(?:[0-9a-fA-F]{3}|[0-9a-fA-F]{6}|[0-9a-fA-F]{8})$/, "Use a hex colour.");
