/*
 * Computes two charts that set incidents side by side, by year and by place. Both first collect
 * the distinct years or places that occur in the incidents and then count once for each label and
 * dataset, so the numbers in `data` stand in the order of `labels`.
 */
import type { Document } from '../documents.ts';
import type { ReportAnswer } from './report.ts';

const months = ['Jan', 'Feb', 'Mar', 'Apr', 'May', 'Jun', 'Jul', 'Aug', 'Sep', 'Oct', 'Nov', 'Dec'];

const distinct = (texts: string[]) => [...new Set(texts)].sort();
const monthOf = ({ happenedAt }: Document) => String(happenedAt).slice(0, 7);

/** The same months of the latest years beside each other. */
export function compareYears(incidents: Document[]): ReportAnswer {
  // The latest three years that have incidents, not three years in a row: 2020, 2022, 2023 and
  // 2025 leave 2022, 2023 and 2025.
  const years = distinct(incidents.map((incident) => monthOf(incident).slice(0, 4))).slice(-3);
  const count = (month: string) => incidents.filter((incident) => monthOf(incident) === month).length;
  return {
    labels: months,
    datasets: years.map((year) => ({
      label: year,
      data: months.map((_, index) => count(`${year}-${String(index + 1).padStart(2, '0')}`)),
    })),
  };
}

const placeOf = ({ place }: Document) => (place as { label?: string } | undefined)?.label ?? 'Elsewhere';

/** The most dangerous first. */
export function comparePlaces(
  incidents: Document[],
  severities: readonly { identifier: string; name: string; color: string }[],
): ReportAnswer {
  const countAt = (place: string) => incidents.filter((incident) => placeOf(incident) === place).length;
  // Sorting is stable, so places with equally many incidents keep the alphabetical order from
  // `distinct`.
  const places = distinct(incidents.map(placeOf)).sort((a, b) => countAt(b) - countAt(a));
  return {
    labels: places,
    datasets: severities.map(({ identifier, name, color }) => ({
      label: name,
      color,
      data: places.map(
        (place) =>
          incidents.filter((incident) => placeOf(incident) === place && incident['severity'] === identifier)
            .length,
      ),
    })),
  };
}
