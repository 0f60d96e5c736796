/** The license of all pictures and sounds that are made for the editor. */
export const ORIGINAL_LICENSE_ID = "halvane-original-assets";
/** The license of the current drawings. */
export const CURRENT_ART_LICENSE_ID = "halvane-renaissance";
