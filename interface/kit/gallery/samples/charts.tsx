import { Columns, RankedBars } from "../../charts/bars";
import { ChartCard } from "../../charts/card";
import { Sample } from "../sample";

const DAYS = Object.entries({ Mon: 4, Tue: 6, Wed: 0, Thu: 5 }).map(([label, value]) => ({
  label,
  value,
  current: label === "Thu",
}));

export default function Charts() {
  return (
    <>
      <Sample name="Columns">
        <div className="gallery__list">
          <ChartCard title="Per day" caption="15 total">
            <Columns name="Per day" bars={DAYS} />
          </ChartCard>
        </div>
      </Sample>
      <Sample name="Ranked bars">
        <div className="gallery__list">
          <RankedBars
            bars={[
              { label: "On track", value: 8, tone: "success" },
              { label: "No update", value: 3 },
              { label: "Off track", value: 1, tone: "danger" },
            ]}
          />
        </div>
      </Sample>
    </>
  );
}
