import type { ContentOptions, ContentScreen } from '@app/content/node/content-screen';
import { ReportPage } from './report-page';

/** A node is marked as one of reports by a tag; the others name them. */
const reportTag = 'report';

export const openReport = ({ tags = [] }: ContentOptions): Promise<ContentScreen> => {
  const inputs = { ids: tags.filter((tag) => tag !== reportTag) };
  return Promise.resolve({ component: ReportPage, inputs });
};
