import { useMapEditor } from "./map-editor-state";
import { TOOLS } from "./painting/tools";
import { isTextField } from "./view/pointer-input";

export function chooseToolByKey(event: KeyboardEvent): void {
  if (event.ctrlKey || event.metaKey || event.altKey || event.defaultPrevented || isTextField(event.target))
    return;
  const tool = TOOLS.find(({ key }) => key === event.key.toUpperCase());
  if (tool) useMapEditor.setState({ tool: tool.id });
}
