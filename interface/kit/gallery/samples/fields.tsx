import { useState } from "react";
import { Checkbox } from "../../fields/checkbox";
import { FormField } from "../../fields/form-field";
import { ListSearchField } from "../../fields/list-search-field";
import { OtpCodeField } from "../../fields/otp-code-field";
import { PasswordField } from "../../fields/password-field";
import { TextArea } from "../../fields/text-area";
import { checkLinkInput } from "../../link-field/link-check";
import { LinkField } from "../../link-field/link-field";
import { useLinkField } from "../../link-field/use-link-field";
import { MentionTextarea } from "../../mentions/mention-textarea";
import { SendButton } from "../../send-button";
import { Sample, States } from "../sample";

const PEOPLE = [{ id: "tomas", username: "tomas", displayName: "Tomas Berg", email: "", avatarUrl: null }];

export default function Fields() {
  const [code, setCode] = useState("123");
  const [query, setQuery] = useState("");
  const [about, setAbout] = useState("Docks for cargo bikes");
  const [message, setMessage] = useState("Ask @to");
  const field = <input className="ui-input" defaultValue="Harbour Cycles" aria-label="Name" />;
  return (
    <>
      <Sample name="States" wide>
        <States
          others={["Disabled", "Invalid"]}
          rows={[
            {
              name: "field",
              control: field,
              others: [
                <input key="disabled" className="ui-input" defaultValue="Harbour Cycles" aria-label="Name" disabled />,
                <input key="invalid" className="ui-input" defaultValue="Harbour" aria-label="Name" aria-invalid />,
              ],
            },
            {
              name: "check box",
              control: <Checkbox defaultChecked>Remember</Checkbox>,
              others: [
                <Checkbox key="disabled" disabled>
                  Off limits
                </Checkbox>,
              ],
            },
          ]}
        />
      </Sample>
      <Sample name="Several lines">
        <TextArea
          className="ui-input"
          aria-label="Description"
          value={about}
          onChange={({ target }) => setAbout(target.value)}
        />
      </Sample>
      <Sample name="With mentions">
        <MentionTextarea
          multiline={false}
          className="ui-input"
          aria-label="Message"
          mentionScopeUsers={PEOPLE}
          value={message}
          onChange={setMessage}
        />
        <SendButton label="Send" ready={message !== ""} onClick={() => setMessage("")} />
      </Sample>
      <Sample name="With a hint">
        <FormField label="Team name" hint="Everyone in the team sees it." required>
          <input className="ui-input" defaultValue="Workshop" />
        </FormField>
      </Sample>
      <Sample name="With an error">
        <FormField label="Invite code" error="Codes have eight characters.">
          <input className="ui-input" defaultValue="K7QD-2M" />
        </FormField>
      </Sample>
      <Sample name="Pasted link">
        <PastedLink />
      </Sample>
      <Sample name="Password">
        <FormField label="Password">
          <PasswordField defaultValue="harbour" />
        </FormField>
      </Sample>
      <Sample name="Search">
        <ListSearchField value={query} onChange={setQuery} placeholder="Search tasks" aria-label="Search tasks" />
        <ListSearchField value={query} onChange={setQuery} placeholder="Small" aria-label="Small" size="sm" />
        <ListSearchField value={query} onChange={setQuery} placeholder="Quiet" aria-label="Quiet" quiet />
      </Sample>
      <Sample name="Authenticator code">
        <OtpCodeField id="gallery-code" label="Authenticator code" value={code} onChange={setCode} />
      </Sample>
    </>
  );
}

function PastedLink() {
  const field = useLinkField({
    check: (value) =>
      checkLinkInput(value, {
        atLimit: false,
        parse: (url) => (URL.parse(url)?.hostname.includes(".") ? { url } : null),
        isDuplicate: () => false,
        messages: { limit: "", duplicate: "", invalid: "That is no link.", ok: ({ url }) => `Adds ${url}` },
      }),
    invalidHint: "Paste the full link.",
    add: async () => ({ ok: true }),
    isFieldError: () => true,
    onAdded: () => field.setValue(""),
  });
  return <LinkField label="Link" placeholder="https://…" field={field} />;
}
