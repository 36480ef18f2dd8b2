import type { CreateContentReportRequest } from "@shared/support/reports";
import { makeOnce } from "../../../data/lost-answers";

export const reportOnce = (request: CreateContentReportRequest): Promise<unknown> =>
  makeOnce({
    key: JSON.stringify(["report", request]),
    known: [],
    send: () => window.trustSafety.createReport(request),
    findMade: async (isNew) =>
      (await window.trustSafety.listMyReports()).reports.find(
        (made) => made.subjectId === request.subjectId && made.reason === request.reason && isNew(made),
      ),
  });
