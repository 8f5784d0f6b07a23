import { PageHeader, type PageHeaderProps } from './PageHeader';

export const AccountHeader = (props: PageHeaderProps) => <PageHeader {...props} title="Account" />;
