import { Button } from "../form/button";
import { Checkbox, Select } from "../form/controls";
import { Field } from "../form/field";
import { RecordField } from "../form/record-field";
import { SliderField } from "../form/slider-field";
import { chooseClip, chooseSheet } from "./choose-clip";
import { directionsOf, nearestClip, type StudioChoice } from "./studio-choice";
import { PREVIEW_ZOOM, useStudio, zoomOnShow } from "./studio-state";
import { titleCase } from "./title-case";

export function StudioToolbar({ sheets, sheet, clipsOfSet, clip }: StudioChoice) {
  const { isPlaying, isPainting } = useStudio();
  return (
    <header className="tool-header studio-toolbar">
      <RecordField
        label="Sprite"
        aria-label="Sprite sheet"
        value={sheet?.id}
        records={sheets}
        onChoose={(id) => chooseSheet(id, clip)}
      />
      <Field label="Direction">
        <Select
          aria-label="Animation direction"
          value={clip?.direction ?? ""}
          disabled={!clip}
          onChange={({ target }) => {
            const direction = directionsOf(clipsOfSet, clip!.action).find((known) => known === target.value)!;
            chooseClip(sheet!.id, nearestClip(clipsOfSet, { action: clip!.action, direction }));
          }}
        >
          {clip &&
            directionsOf(clipsOfSet, clip.action).map((direction) => (
              <option key={direction} value={direction}>
                {titleCase(direction)}
              </option>
            ))}
        </Select>
      </Field>
      <Button aria-pressed={isPlaying} onClick={() => useStudio.setState({ isPlaying: !isPlaying })}>
        {isPlaying ? "Pause" : "Play"}
      </Button>
      <Button onClick={() => useStudio.setState({ isPlaying: false, position: 0 })}>Stop</Button>
      {!isPainting && <PreviewSettings />}
    </header>
  );
}

function PreviewSettings() {
  const { comparesDirections } = useStudio();
  const zoom = useStudio(zoomOnShow);
  return (
    <>
      <SliderField
        label="Zoom"
        className="studio-zoom"
        {...PREVIEW_ZOOM}
        value={zoom}
        onChange={(chosenZoom) => useStudio.setState({ chosenZoom })}
      />
      <output>{zoom}x</output>
      <Checkbox
        label="Compare directions"
        checked={comparesDirections}
        onChange={(comparesDirections) => useStudio.setState({ comparesDirections })}
      />
    </>
  );
}
