/*
 * Adds approval requests in different states, each about a task, project or template that is found
 * by its title. The entries name people and subjects in readable form, and seedApprovals turns
 * them into ids, dates and decisions. Records that the requests are about must be added before
 * this runs, or the requests show them as deleted.
 */
import type { ApprovalRequest, ApprovalStatus, ApprovalSubjectKind } from "@shared/company/approvals";
import { approvals, findSubject } from "../domains/approvals";
import { projects } from "../domains/project-records";
import { tasks } from "../domains/task-records";
import { templates } from "../domains/templates";
import { idAt, newId } from "../ids";
import type { Service } from "../state";
import { pastDay } from "./days";
import { findPerson, findTeamNamed, HARBOUR_CYCLES, JONAS, MAJA, PRIYA, TOMAS } from "./people";

interface SeedApproval extends Pick<ApprovalRequest, "title"> {
  description?: string;
  /**
   * Looked up with findPerson, like each of the approvers.
   */
  by: string;
  /** What the request is about. If nothing has this title, it appears as deleted. */
  about: [ApprovalSubjectKind, title: string];
  /**
   * Counted from today, so it is negative. A decision falls on the following day, so a decided
   * request needs -2 or less to have been decided before today.
   */
  day: number;
  /**
   * The order matters: a decision is always recorded for the first one.
   */
  approvers: string[];
  status: ApprovalStatus;
  /** The comment of the first approver, who decided the request. */
  comment?: string;
}

/** Enough decided requests for the list to have a second page. */
const SETTLED_APPROVALS = Array.from(
  { length: 30 },
  (_, index): SeedApproval => ({
    by: JONAS,
    about: ["task", "Keep the workshop stocked"],
    title: `Workshop order no. ${101 + index}`,
    day: -100 + 3 * index,
    approvers: [MAJA],
    status: "approved",
    comment: "Go ahead.",
  }),
);

/**
 * The settled orders are three days apart, from no. 101 on day -100 to no. 130 on day -13.
 */
const APPROVALS: readonly SeedApproval[] = [
  ...SETTLED_APPROVALS,
  {
    by: JONAS,
    about: ["task", "Hire a crane for the ferry steps"],
    title: "A crane for one morning",
    day: -17,
    approvers: [MAJA],
    status: "approved",
  },
  {
    by: PRIYA,
    about: ["template", "Checklist for guided tours"],
    title: "Make the tour checklist a standard",
    day: -15,
    approvers: [MAJA],
    status: "cancelled",
  },
  {
    by: JONAS,
    about: ["project", "Cargo trailers"],
    title: "A second cargo trailer",
    day: -10,
    approvers: [MAJA, TOMAS],
    status: "rejected",
    comment: "Not before the summer.",
  },
  {
    by: PRIYA,
    about: ["task", "Choose the paint for the docks"],
    title: "Docks in harbour blue",
    day: -8,
    approvers: [MAJA],
    status: "approved",
    comment: "Blue it is.",
  },
  {
    by: MAJA,
    about: ["task", "Try the rental app on real phones"],
    title: "Two test phones for the rental app",
    description: "We need one of each kind for the opening weekend.",
    day: -3,
    approvers: [PRIYA],
    status: "pending",
  },
  {
    by: JONAS,
    about: ["task", "Put up signs at the five docks"],
    title: "Signs for the five docks",
    description: "Nordsteel wants the order by the end of the week.",
    day: -1,
    approvers: [MAJA, PRIYA],
    status: "pending",
  },
];

export function seedApprovals(service: Service): void {
  const rootTeamId = findTeamNamed(service, HARBOUR_CYCLES).id;
  const idOf = (email: string) => findPerson(service, email).id;
  // Titles are compared across all three kinds, and the first match wins. A title that a task and
  // a project share could give a request the id of the wrong one.
  const subjects = [...tasks.all(service), ...projects.all(service), ...templates.all(service)];

  // `comment` is taken out here because it belongs to the decision and not to the request.
  for (const { by, about, day, approvers, comment = null, ...request } of APPROVALS) {
    const [kind, title] = about;
    // If nothing has the title, a new id stands in for the subject. When findSubject returns
    // nothing for it, the details below are built from the title and marked as deleted.
    const id = subjects.find(({ record }) => record.title === title)?.record.id ?? newId();
    const approverUserIds = approvers.map(idOf);
    const createdAt = pastDay(day, "16:40");
    // The morning after the request. For a cancelled request, which has no decision, it only
    // serves as the time of the last change.
    const decidedAt = pastDay(day + 1, "09:20");
    const { status } = request;
    // Only these two states have a decision. The rejected trailer request, for example, has one by
    // Maja and none by Tomás, although both are approvers.
    const isDecided = status === "approved" || status === "rejected";
    const draft = {
      ...request,
      id: idAt(createdAt),
      rootTeamId,
      requesterUserId: idOf(by),
      subjectKind: kind,
      subjectId: id,
      subject: findSubject(service, { kind, id }) ?? { kind, id, title, meta: null, teamId: null, deleted: true },
      approverUserIds,
      currentApproverIndex: 0,
      decisions: isDecided ? [{ userId: approverUserIds[0], decision: status, comment, decidedAt }] : [],
      createdAt,
      updatedAt: status === "pending" ? createdAt : decidedAt,
    };
    approvals.insert(service, { owner: idOf(by), team: rootTeamId }, draft);
  }
}
