import { useState } from "react";
import { DatePicker } from "../../date-picker/date-picker";
import { RelativeTime } from "../../dates/relative-time";
import { FormField } from "../../fields/form-field";
import { TimePicker } from "../../time-picker/time-picker";
import { Sample } from "../sample";

const AN_HOUR_AGO = new Date(Date.now() - 3_600_000).toISOString();

export default function Dates() {
  const [date, setDate] = useState("2026-03-12");
  const [time, setTime] = useState("09:30");
  return (
    <>
      <Sample name="Date" opens="click" room={400}>
        <FormField label="Target date">
          <DatePicker value={date} onChange={setDate} />
        </FormField>
      </Sample>
      <Sample name="Date with a time" opens="click" room={440}>
        <DatePicker
          composeChip
          dueValueAccent
          prefix="Due"
          value={date}
          onChange={(day, typedTime = time) => {
            setDate(day);
            setTime(typedTime);
          }}
          timeValue={time}
          onTimeChange={setTime}
        />
      </Sample>
      <Sample name="Time" opens="click" room={240}>
        <FormField label="Reminder">
          <TimePicker value={time} onChange={setTime} />
        </FormField>
      </Sample>
      <Sample name="Closed">
        <DatePicker aria-label="Starts" value="" onChange={() => {}} />
        <DatePicker aria-label="Ends" value="2026-03-12" onChange={() => {}} disabled />
        <DatePicker aria-label="Chip" composeChip value="" onChange={() => {}} placeholder="Date" />
        <TimePicker aria-label="At" value="" onChange={() => {}} />
      </Sample>
      <Sample name="Time ago">
        <RelativeTime iso={AN_HOUR_AGO} />
      </Sample>
    </>
  );
}
