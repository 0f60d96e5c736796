import { Portrait } from "../portrait";
import { CommandRecordField, type FormField } from "./form-field";

export const PORTRAIT_FIELD: FormField = {
  wide: true,
  View({ values, set, lists }) {
    const asset = lists.portraits.find(({ id }) => id === values.portraitAssetId);
    return (
      <div className="row portrait-field">
        <CommandRecordField
          label="Portrait"
          help="Optional portrait next to the dialogue."
          value={values.portraitAssetId as string | undefined}
          records={lists.portraits}
          none="No portrait"
          onChoose={(portraitAssetId) => set({ portraitAssetId })}
        />
        {asset && <Portrait asset={asset} large />}
      </div>
    );
  },
  finish: ({ portraitAssetId }) => ({ portraitAssetId: portraitAssetId || undefined }),
};
