import { useState } from "react";
import { Button } from "../../button";
import { PersonalComposeDescription, PersonalComposeTitle } from "../../form-dialog/compose-fields";
import { PersonalFormDialog } from "../../form-dialog/personal-form-dialog";
import { KindBadge } from "../../kind-badge";
import { DetailDialog } from "../../page/detail-dialog";
import { DetailHeader } from "../../page/detail-header";
import { FeatureLink } from "../../page/feature-link";
import { Hero } from "../../page/hero";
import { ModalStepper } from "../../page/modal-stepper";
import { PageHeader } from "../../page/page-header";
import { DetailPane } from "../../panes/detail-pane";
import { PaneResizeHandle } from "../../panes/pane-resize-handle";
import { NOTES_LIST_PANE_RESIZE } from "../../panes/pane-size";
import { usePaneResize } from "../../panes/use-pane-resize";
import { SettingsPressableRow, SettingsRow, SettingsSetGroup } from "../../settings-rows";
import { SettingsSkeletonRow } from "../../settings-skeletons";
import { SettingsUnsavedChangesBar } from "../../settings-unsaved-changes-bar";
import { CompactEmptyRow, EmptyState, IllustratedEmpty } from "../../states/empty-state";
import { ErrorState, ListUnavailable } from "../../states/error-state";
import { LoadingInline, LoadingOverlay } from "../../states/loading";
import { Sample } from "../sample";

const MENU = { label: "More", items: [{ id: "archive", label: "Archive", onSelect() {} }] };

export default function Pages() {
  const [open, setOpen] = useState<"form" | "panel" | "unsaved" | null>(null);
  const [title, setTitle] = useState("");
  const [text, setText] = useState("");
  const [paneOpen, setPaneOpen] = useState(true);
  const close = () => setOpen(null);
  return (
    <>
      <Sample name="Header" wide>
        <div className="gallery__list">
          <PageHeader title="Tasks" titleIcon="tasks" meta={23} actions={<Button variant="primary">New task</Button>} />
        </div>
      </Sample>
      <Sample name="Header of one thing" wide>
        <div className="gallery__list">
          <DetailHeader
            backTo="/controls/pages"
            backLabel="Back to projects"
            backShortcut={false}
            crumbs={[{ to: "/controls/pages", label: "Projects" }]}
            current="Spring launch"
            actions={<Button>Share</Button>}
            menu={MENU}
          />
        </div>
      </Sample>
      <Sample name="Hero" wide>
        <Hero mark={<KindBadge icon="check" tone="success" />} title="Spring launch">
          Five docks and the opening weekend.
        </Hero>
      </Sample>
      <Sample name="Nothing there yet">
        <IllustratedEmpty
          icon="tasks"
          title="No tasks yet"
          hint="Create your first task to get started."
          action={<Button variant="primary">New task</Button>}
        />
      </Sample>
      <Sample name="Nothing there, smaller">
        <EmptyState
          icon="search"
          title="No matches"
          hint="Try another word."
          secondaryAction={<Button>Clear</Button>}
        />
        <EmptyState compact align="start" icon="info" title="No release notes yet" />
        <CompactEmptyRow icon="clip" title="No files" hint="Drop one here." />
      </Sample>
      <Sample name="Failed">
        <ListUnavailable title="Couldn't load your projects" onRetry={() => {}} />
        <ErrorState compact message="Couldn't load the comments." />
      </Sample>
      <Sample name="Loading">
        <LoadingInline label="Loading members…" />
        <LoadingOverlay active>
          <p>What was loaded before stays in sight while it is renewed.</p>
        </LoadingOverlay>
      </Sample>
      <Sample name="Links">
        <FeatureLink to="/controls/pages">All projects</FeatureLink>
        <FeatureLink to="/controls/pages" variant="inline">
          Read more
        </FeatureLink>
        <FeatureLink to="/controls/pages" variant="back">
          Back
        </FeatureLink>
        <FeatureLink as="button" variant="cta">
          Get started
        </FeatureLink>
      </Sample>
      <Sample name="Steps">
        <div className="gallery__list">
          <ModalStepper currentStep={2} labels={["Name", "People", "Done"]} />
        </div>
      </Sample>
      <Sample name="Pane">
        <ResizablePane />
      </Sample>
      <Sample name="Detail pane">
        <Button onClick={() => setPaneOpen(true)}>Open</Button>
        <DetailPane open={paneOpen} title="Spring launch" caption="Project" onClose={() => setPaneOpen(false)}>
          <p>It stands beside the list and closes on Escape.</p>
        </DetailPane>
      </Sample>
      <Sample name="Settings rows">
        <div className="gallery__list">
          <SettingsSetGroup>
            <SettingsRow title="Password" description="A row with a control.">
              <Button>Change</Button>
            </SettingsRow>
            <SettingsPressableRow title="Leads somewhere" onPress={() => setPaneOpen(true)} />
            <SettingsSkeletonRow titleWidth="30%" metaWidth="50%" actionWidth={84} />
          </SettingsSetGroup>
        </div>
      </Sample>
      <Sample name="Unsaved changes">
        <Button onClick={() => setOpen("unsaved")}>Change something</Button>
        <SettingsUnsavedChangesBar
          visible={open === "unsaved"}
          saveLabel="Save changes"
          onSave={close}
          onDiscard={close}
        />
      </Sample>
      <Sample name="Dialogs">
        <Button onClick={() => setOpen("form")}>New goal</Button>
        <Button onClick={() => setOpen("panel")}>Details</Button>
      </Sample>
      <PersonalFormDialog
        open={open === "form"}
        onClose={close}
        title="New goal"
        wide
        compose
        composeTitle={title}
        submitLabel="Create goal"
        isSaving={false}
        isDirty={title !== "" || text !== ""}
        onSubmit={close}
      >
        <PersonalComposeTitle id="gallery-title" value={title} onChange={setTitle} />
        <PersonalComposeDescription id="gallery-text" value={text} onChange={setText} />
      </PersonalFormDialog>
      <DetailDialog open={open === "panel"} onClose={close} title="Spring launch" presentation="panel">
        <p>The pane stands along the sheet's end.</p>
      </DetailDialog>
    </>
  );
}

function ResizablePane() {
  const { cssStyle, handleProps } = usePaneResize(NOTES_LIST_PANE_RESIZE);
  return (
    <div className="gallery__pane" style={cssStyle}>
      Drag its edge
      <PaneResizeHandle {...handleProps} ariaLabel="Resize the list" />
    </div>
  );
}
