import type { ProjectBundle } from "@halvane/shared/model/bundle";
import type { EventCondition } from "@halvane/shared/model/conditions";
import type { EventPage, MapEvent } from "@halvane/shared/model/map-events";
import { RemoveButton } from "../form/button";
import { ChoiceField } from "../form/choice-field";
import { RecordField } from "../form/record-field";
import { useCommandRecords } from "./commands/command-records";
import { describeCondition } from "./commands/describe-inside";
import { editEventPage, type PagePlace } from "./edit-event-page";

interface PageConditionsProps {
  bundle: ProjectBundle;
  event: MapEvent;
  page: EventPage;
  place: PagePlace;
}

/**
 * The conditions of a page. All of them must be true for the page to apply. Only conditions on switches can be
 * edited; others can be removed.
 */
export function PageConditions({ bundle, event, page, place }: PageConditionsProps) {
  const { nameOf } = useCommandRecords(bundle);
  const hasOtherwiseNoPage = event.pages.every(({ conditions }) => conditions.length > 0);
  const change = (index: number, condition: EventCondition) =>
    editEventPage(place, "Change page condition", ({ conditions }) => {
      conditions[index] = condition;
    });
  return (
    <ul className="page-conditions" aria-label="Page conditions">
      {page.conditions.map((condition, index) => {
        const description = describeCondition(condition, nameOf);
        return (
          <li key={index} className="page-condition">
            {condition.type === "switch" ? (
              <>
                <RecordField
                  label="Switch"
                  value={condition.switchId}
                  records={bundle.database.switches}
                  onChoose={(switchId) => change(index, { ...condition, switchId })}
                />
                <ChoiceField
                  label="Value"
                  value={condition.value ? "ON" : "OFF"}
                  choices={[
                    ["ON", "is ON"],
                    ["OFF", "is OFF"],
                  ]}
                  onChoose={(value) => change(index, { ...condition, value: value === "ON" })}
                />
              </>
            ) : (
              <span>
                <strong>{condition.type}</strong> {description}
              </span>
            )}
            <RemoveButton
              label={`${description} ×`}
              title="Click to remove"
              onClick={() =>
                editEventPage(place, "Remove page condition", ({ conditions }) => conditions.splice(index, 1))
              }
            />
          </li>
        );
      })}
      {place.pageIndex === 0 && hasOtherwiseNoPage && (
        <li className="panel-note">
          Unless these conditions are met, the event isn't there and doesn't block the way.
        </li>
      )}
    </ul>
  );
}
