import { openLink } from '@/core/links';

export const executeMarkdownLink = (url?: string | null) => {
  if (url) openLink(url, 'executeMarkdownLink');
};
