import type { Calendar } from './calendar.ts';
import { pdf } from './pdf.ts';
import type { SubjectSample } from './sample.ts';

/** Food-safety practices of three farms: of this season, of the last one, and one whose file is missing. */
export function farmDocuments({ season }: Calendar): SubjectSample {
  const document = (fileID: string, farm: number, seasonStartYear: number) => ({
    fileID,
    fileName: `food-safety-practices-${farm}-${seasonStartYear}.pdf`,
    seasonStartYear,
  });
  return {
    farmData: {
      TORV_RED_PAGES_PDF: {
        10234: document('doc/10234', 10234, season),
        10871: document('doc/10871', 10871, season - 1),
        11406: document('doc/lost', 11406, season),
      },
    },
    documents: {
      'doc/10234': pdf('Totara Flat', `Food safety practices, season ${season}`),
      'doc/10871': pdf('Kahu Terrace', `Food safety practices, season ${season - 1}`),
    },
  };
}
