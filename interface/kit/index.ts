export { AuthenticatedAppShellSkeleton, useAppShellLoadingFallback } from "./app-shell-skeleton";
export { AuthPageLayout } from "./auth-page-layout";
export { Avatar, AvatarMark, SquareAvatar, TeamAvatar } from "./avatar";
export { type AvatarTone, avatarToneColor, avatarToneForId, teamInitials } from "./avatar-tone";
export { Banner } from "./banner";
export { BrandLogo } from "./brand-logo";
export { type BulkAction, BulkActionBar } from "./bulk-action-bar";
export { Button, ButtonLoader, type ButtonVariant } from "./button";
export { ButtonLink } from "./button-link";
export { Checkbox } from "./checkbox";
export { Chip } from "./chip";
export { classNames } from "./class-names";
export { normalizeHexColor } from "./color";
export { ColorChoicePicker, colorChoiceLabel } from "./color-choice-picker";
export { ComposeWeekdayRow } from "./compose-weekday-row";
export { DatePicker } from "./date-picker/date-picker";
export { DATE_PICKER_PANEL_MAX_HEIGHT, DATE_PICKER_PANEL_WIDTH, DatePickerPanel } from "./date-picker/panel";
export { resolveDatePickerPreset } from "./date-picker/presets";
export { useDatePickerPopover } from "./date-picker/use-date-picker-popover";
export { RelativeTime } from "./dates/relative-time";
export { useDebouncedValue } from "./debounced-value";
export { ConfirmDialog } from "./dialog/confirm-dialog";
export { focusableElements, shouldRestoreFocus } from "./dialog/focus";
export { useFocusTrap } from "./dialog/focus-trap";
export { HoldToConfirmButton } from "./dialog/hold-to-confirm-button";
export { Modal } from "./dialog/modal";
export { DialogCloseIcon, ModalShell, useModalShellRequestClose } from "./dialog/modal-shell";
export { DIALOG_EXIT_MS, popoverMotionClass, useAnimatedPresence } from "./dialog/presence";
export { RetainWhileClosing } from "./dialog/retain-while-closing";
export { UnsavedChangesProvider, useRegisterUnsavedChanges, useUnsavedChangesGuard } from "./dialog/unsaved-changes";
export { useConfirmedAction } from "./dialog/use-confirmed-action";
export { AnchoredDialogPopover, anchoredPopoverStyle } from "./floating/anchored-dialog-popover";
export { ComposeChipPopover } from "./floating/compose-chip-popover";
export { FloatingMenu } from "./floating/floating-menu";
export { clampFloatingPopoverLeft, computeAnchoredPopoverPosition, computeTooltipPosition } from "./floating/placement";
export { usePopoverDismiss } from "./floating/popover-dismiss";
export { useClaimRightEdge, useRightEdgeClaimed } from "./floating/right-edge";
export { Tooltip } from "./floating/tooltip";
export { useAnchoredPopoverPosition, useFloatingMenuPosition, useMenuPlacement } from "./floating/use-position";
export { FormAlert } from "./form-alert";
export { PersonalComposeChipRow } from "./form-dialog/chip-row";
export { PersonalComposeDescription, PersonalComposeTitle } from "./form-dialog/compose-fields";
export { PersonalFormDialog } from "./form-dialog/personal-form-dialog";
export { ComposeModalScopeHeader } from "./form-dialog/scope-header";
export { FormField } from "./form-field";
export { areFormNumberArraysEqual, isCreateFormDirty, normalizeFormString } from "./forms";
export { HexColorField } from "./hex-color-field";
export { type Layer, useEscapeToClose, useLayer } from "./layers";
export {
  useAddressRequest,
  useProductivityCreateFromUrl,
  useProductivityEditFromUrl,
} from "./library/address-requests";
export { LibraryGridRow, LibraryRowPrimaryCell } from "./library/library-row";
export { LibraryRouteSkeleton, LibrarySplitSkeleton } from "./library/library-skeletons";
export { LibraryCollectionTable, LibraryTableSkeleton } from "./library/library-table";
export { PersonalPageShell } from "./library/personal-page-shell";
export { useProductivitySharingForm } from "./library/sharing-form";
export { checkLinkInput, type LinkCheck } from "./link-field/link-check";
export { LinkField } from "./link-field/link-field";
export { type LinkAddResult, linkFieldMessage, useLinkField } from "./link-field/use-link-field";
export { filterByQuery, shouldShowListSearch } from "./list-search";
export { ListSearchField } from "./list-search-field";
export { ListSelectionCheckbox } from "./list-selection-checkbox";
export { MentionText } from "./mentions/mention-text";
export { MentionTextarea } from "./mentions/mention-textarea";
export { AppSelect } from "./menus/app-select";
export { ContextMenu } from "./menus/context-menu";
export { arrangeContextMenuItems, type ContextMenuItem, contextMenuItemToneClass } from "./menus/context-menu-items";
export { MenuItem, MenuSeparator } from "./menus/menu-item";
export { MenuRowAction, MenuRowWithAction } from "./menus/menu-row-with-action";
export { RdMenuPanel } from "./menus/rd-menu-panel";
export { RowMenu } from "./menus/row-menu";
export type { SelectOption, SelectOptionGroup } from "./menus/select-options";
export { formatShortcutKey, KeyboardShortcutKeys } from "./menus/shortcut-keys";
export { useContextMenu, useRowContextMenu } from "./menus/use-context-menu";
export { type RdMenu, useRdMenu } from "./menus/use-rd-menu";
export { MetricStripSkeleton } from "./metric-skeleton";
export { canSubmitTotpCode, OtpCodeField } from "./otp-code-field";
export { OutsideLink } from "./outside-link";
export { DetailDialog } from "./page/detail-dialog";
export { DetailHeader } from "./page/detail-header";
export { FeatureLink } from "./page/feature-link";
export { ModalStepper } from "./page/modal-stepper";
export { PageHeader } from "./page/page-header";
export { PageShell } from "./page/page-shell";
export { useWindowBarSlot, WindowBarSlotContext } from "./page/window-bar-slot";
export { DetailPane } from "./panes/detail-pane";
export { PaneResizeHandle } from "./panes/pane-resize-handle";
export { usePaneResize } from "./panes/use-pane-resize";
export { PasswordField } from "./password-field";
export { getPlatformModifierKey, isMacPlatform, platformModifierLabel } from "./platform-keys";
export { ProgressBar } from "./progress-bar";
export { RdIcon, type RdIconName } from "./rd-icon";
export { applyEntityReorder } from "./reorder/entity-reorder";
export { SortableGripList } from "./reorder/sortable-grip-list";
export { RdPropSelect } from "./rows/rd-prop-select";
export { RdColumnHead, RdGroupHeader, RdRow } from "./rows/rd-row";
export { activateOnEnterOrSpace, RowButton } from "./rows/row-button";
export {
  GridRowSkeleton,
  RdGroupSkeleton,
  RdListSkeleton,
  RdRowSkeleton,
  SkeletonLine,
  skeletonTitleWidth,
} from "./rows/row-skeletons";
export { useFocusListKeyboard } from "./rows/use-focus-list-keyboard";
export { useRowWindow, VIRTUALIZE_THRESHOLD } from "./rows/use-row-window";
export { SegmentedControl, type SegmentedOption } from "./segmented-control";
export { entityCardBulkSelectionProps, type ListSelection, useListSelection } from "./selection";
export { SendButton } from "./send-button";
export {
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsSetGroup,
  SettingsSetHeading,
  SettingsSetRow,
  SettingsSetRowActions,
  SettingsSetRowEnd,
  SettingsSetRowText,
} from "./settings-rows";
export { SidebarNoteShell } from "./sidebar-note";
export {
  EmbeddedSectionSkeleton,
  repeated,
  SkeletonBlock,
  SkeletonCircle,
  SkeletonRegion,
  SkeletonRow,
  SkeletonStack,
  SkeletonText,
} from "./skeleton";
export { Spinner } from "./spinner";
export { CompactEmptyRow, EmptyState, IllustratedEmpty } from "./states/empty-state";
export { ErrorState, ListUnavailable } from "./states/error-state";
export { LoadingInline, LoadingOverlay } from "./states/loading";
export { NotFoundPage } from "./states/not-found-page";
export { createSubmitLock } from "./submit-lock";
export { SettingsSwitch } from "./switch";
export { SyncStatusIndicator } from "./sync-status-indicator";
export { TimePicker } from "./time-picker/time-picker";
export { ToastProvider, useToast } from "./toast-provider";
export { buildUndoToast, runUndoableArchive, runUndoableDelete, runUndoableTemplateDelete } from "./undoable";
export { useCustomWindowControls, WindowControls } from "./window-controls";
