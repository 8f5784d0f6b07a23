import { PageHeader, type PageHeaderProps } from '@/features/login/components/PageHeader';

export const UserAuthoritiesHeader = (props: PageHeaderProps) => <PageHeader {...props} title="My Authorities" />;
