import { Button, type ButtonVariant } from "../../button";
import { HoldToConfirmButton } from "../../dialog/hold-to-confirm-button";
import { IconButton } from "../../icon-button";
import { Sample, States } from "../sample";

const VARIANTS: readonly ButtonVariant[] = ["primary", "secondary", "ghost", "danger", "dangerOutline"];

export default function Buttons() {
  return (
    <>
      <Sample name="Variants" wide>
        <States
          others={["Disabled", "Loading"]}
          rows={VARIANTS.map((variant) => ({
            name: variant,
            control: <Button variant={variant}>Save changes</Button>,
            others: [
              <Button key="disabled" variant={variant} disabled>
                Save changes
              </Button>,
              <Button key="loading" variant={variant} loading loadingLabel="Saving…">
                Save changes
              </Button>,
            ],
          }))}
        />
      </Sample>
      <Sample name="Sizes">
        <Button variant="primary" size="lg">
          Large
        </Button>
        <Button variant="primary">Medium</Button>
        <Button variant="primary" size="sm">
          Small
        </Button>
        <IconButton icon="sliders" label="Display" size="md" />
      </Sample>
      <Sample name="Hold to confirm">
        <HoldToConfirmButton
          tone="danger"
          label="Delete account"
          holdLabel="Keep holding…"
          loadingLabel="Deleting…"
          onConfirm={() => {}}
        />
      </Sample>
    </>
  );
}
