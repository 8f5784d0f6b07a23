export { ConnectedAdvancedModal } from './AdvancedModal';
export { BaseModal } from './BaseModal';
export { HelperModal } from './HelperModal';
export { ModalDetails } from './ModalDetails';
export { ConnectedSplitRenderModal } from './SplitRenderModal';
