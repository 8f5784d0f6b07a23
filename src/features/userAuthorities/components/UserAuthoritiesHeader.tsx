import { PageHeader, type PageHeaderProps } from '../../login/components/PageHeader';

export const UserAuthoritiesHeader = (props: PageHeaderProps) => <PageHeader {...props} title="My Authorities" />;
