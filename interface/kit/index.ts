export { getPlatformModifierKey, isMacPlatform, platformModifierLabel } from "../base/platform-keys";
export { Avatar, AvatarMark, SquareAvatar, TeamAvatar } from "./avatar";
export { type AvatarTone, avatarToneColor, avatarToneForId, teamInitials } from "./avatar-tone";
export { Banner } from "./banner";
export { BrandLogo } from "./brand-logo";
export { Button, ButtonLoader, type ButtonVariant } from "./button";
export { ButtonLink } from "./button-link";
export { Chip } from "./chip";
export { classNames } from "./class-names";
export { normalizeHexColor } from "./colors/color";
export { ColorChoicePicker, colorChoiceLabel } from "./colors/color-choice-picker";
export { HexColorField } from "./colors/hex-color-field";
export { DatePicker } from "./date-picker/date-picker";
export { DatePickerPanel } from "./date-picker/panel";
export { useDatePickerPosition } from "./date-picker/position";
export { resolveDatePickerPreset } from "./date-picker/presets";
export { useDatePickerPopover } from "./date-picker/use-date-picker-popover";
export { RelativeTime } from "./dates/relative-time";
export { ConfirmDialog } from "./dialog/confirm-dialog";
export { type FocusPlace, focusableElements, shouldRestoreFocus } from "./dialog/focus";
export { useFocusTrap } from "./dialog/focus-trap";
export { HoldToConfirmButton } from "./dialog/hold-to-confirm-button";
export { useKeptFocus } from "./dialog/kept-focus";
export { Modal } from "./dialog/modal";
export { DialogCloseIcon, ModalShell, useModalShellRequestClose } from "./dialog/modal-shell";
export { DIALOG_EXIT_MS, popoverMotionClass, useAnimatedPresence } from "./dialog/presence";
export { RetainWhileClosing } from "./dialog/retain-while-closing";
export {
  UnsavedChangesProvider,
  useExitGuard,
  useRegisterUnsavedChanges,
  useUnsavedChangesGuard,
} from "./dialog/unsaved-changes";
export { useConfirmedAction } from "./dialog/use-confirmed-action";
export { useDialogSubject } from "./dialog/use-dialog-subject";
export { useStillShown } from "./dialog/use-still-shown";
export { Checkbox } from "./fields/checkbox";
export { ComposeWeekdayRow } from "./fields/compose-weekday-row";
export { FormAlert } from "./fields/form-alert";
export { FormField } from "./fields/form-field";
export { areFormNumberArraysEqual, isCreateFormDirty, normalizeFormString } from "./fields/forms";
export { filterByQuery, shouldShowListSearch } from "./fields/list-search";
export { ListSearchField } from "./fields/list-search-field";
export { canSubmitTotpCode, OtpCodeField } from "./fields/otp-code-field";
export { PasswordField } from "./fields/password-field";
export { SegmentedControl } from "./fields/segmented-control";
export { createSubmitLock } from "./fields/submit-lock";
export { SettingsSwitch } from "./fields/switch";
export { type Form, useForm } from "./fields/use-form";
export { AnchoredDialogPopover, anchoredPopoverStyle } from "./floating/anchored-dialog-popover";
export { ComposeChipPopover } from "./floating/compose-chip-popover";
export { FloatingMenu } from "./floating/floating-menu";
export { clampFloatingPopoverLeft, computeAnchoredPopoverPosition, computeTooltipPosition } from "./floating/placement";
export { usePopoverDismiss } from "./floating/popover-dismiss";
export { useClaimRightEdge, useRightEdgeClaimed } from "./floating/right-edge";
export { Tooltip } from "./floating/tooltip";
export { useAnchoredPopoverPosition, useFloatingMenuPosition, useMenuPlacement } from "./floating/use-position";
export { PersonalComposeChipRow } from "./form-dialog/chip-row";
export { PersonalComposeDescription, PersonalComposeTitle } from "./form-dialog/compose-fields";
export { PersonalFormDialog } from "./form-dialog/personal-form-dialog";
export { ComposeModalScopeHeader } from "./form-dialog/scope-header";
export { IconButton } from "./icon-button";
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
export { checkLinkInput, type LinkCheck } from "./link-field/link-check";
export { LinkField } from "./link-field/link-field";
export { type LinkAddResult, useLinkField } from "./link-field/use-link-field";
export { MentionText } from "./mentions/mention-text";
export { MentionTextarea } from "./mentions/mention-textarea";
export { AppSelect } from "./menus/app-select";
export { ContextMenu } from "./menus/context-menu";
export { arrangeContextMenuItems, type ContextMenuItem, contextMenuItemToneClass } from "./menus/context-menu-items";
export { MenuItem, MenuSeparator } from "./menus/menu-item";
export { MenuRowAction, MenuRowWithAction } from "./menus/menu-row-with-action";
export { RdFloatingMenu } from "./menus/rd-floating-menu";
export { RdMenuPanel } from "./menus/rd-menu-panel";
export { RowMenu } from "./menus/row-menu";
export type { SelectOption, SelectOptionGroup } from "./menus/select-options";
export { formatShortcutKey, KeyboardShortcutKeys, SpokenShortcutKeys } from "./menus/shortcut-keys";
export { useContextMenu, useRowContextMenu } from "./menus/use-context-menu";
export { type RdMenu, useRdMenu } from "./menus/use-rd-menu";
export { OutsideLink } from "./outside-link";
export { DetailDialog } from "./page/detail-dialog";
export { DetailHeader } from "./page/detail-header";
export { FeatureLink } from "./page/feature-link";
export { Kept, useIsShown } from "./page/kept";
export { ModalStepper } from "./page/modal-stepper";
export { PageHeader } from "./page/page-header";
export { PageShell } from "./page/page-shell";
export { useWindowBarSlot, WindowBarSlotContext } from "./page/window-bar-slot";
export { DetailPane } from "./panes/detail-pane";
export { PaneResizeHandle } from "./panes/pane-resize-handle";
export { usePaneResize } from "./panes/use-pane-resize";
export { RdIcon, type RdIconName } from "./rd-icon";
export { SortableGripList } from "./reorder/sortable-grip-list";
export { type BulkAction, BulkActionBar } from "./rows/bulk-action-bar";
export { ListSelectionCheckbox } from "./rows/list-selection-checkbox";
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
export { entityCardBulkSelectionProps, type ListSelection, useListSelection } from "./rows/selection";
export { useFocusListKeyboard } from "./rows/use-focus-list-keyboard";
export { useRowWindow, VIRTUALIZE_THRESHOLD } from "./rows/use-row-window";
export { SendButton } from "./send-button";
export {
  SettingsOutsideLinkRow,
  SettingsPanelMeasure,
  SettingsPanelTitle,
  SettingsPressableRow,
  SettingsRow,
  SettingsSetGroup,
  SettingsSetHeading,
  SettingsSetRow,
  SettingsSetRowActions,
  SettingsSetRowEnd,
  SettingsSetRowText,
} from "./settings-rows";
export { type SettingsSkeletonGroup, SettingsSkeletonGroups, SettingsSkeletonRow } from "./settings-skeletons";
export { SettingsUnsavedChangesBar } from "./settings-unsaved-changes-bar";
export { SidebarNoteShell } from "./sidebar-note";
export { CompactEmptyRow, EmptyState, IllustratedEmpty } from "./states/empty-state";
export { ErrorState, ListUnavailable } from "./states/error-state";
export { LoadingInline, LoadingOverlay } from "./states/loading";
export { MetricCard, type MetricCardProps, MetricCardSkeleton, MetricStripSkeleton } from "./states/metric-card";
export { NotFoundPage } from "./states/not-found-page";
export { ProgressBar } from "./states/progress-bar";
export {
  EmbeddedSectionSkeleton,
  repeated,
  SkeletonBlock,
  SkeletonCircle,
  SkeletonRegion,
  SkeletonRow,
  SkeletonStack,
  SkeletonText,
} from "./states/skeleton";
export { Spinner } from "./states/spinner";
export { SyncStatusIndicator } from "./states/sync-status-indicator";
export { TimePicker } from "./time-picker/time-picker";
export { ToastProvider, useToast } from "./toasts/toast-provider";
export { buildUndoToast, runUndoableArchive, runUndoableDelete, runUndoableTemplateDelete } from "./toasts/undoable";
export { useCustomWindowControls, WindowControls } from "./window-controls";
