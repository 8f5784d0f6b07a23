const ROUTES = ['documentation', 'insuranceSetup', 'requiredAttachment', 'approvalConditionsView'];

/** The mission's prompts stay hidden while one of these screens lies over it. */
export const resumeSuppressModal = (routeName: string | undefined): boolean => ROUTES.includes(routeName ?? '');
