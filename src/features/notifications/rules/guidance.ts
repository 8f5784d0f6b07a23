import { CountryCode } from '@/features/airspace/types';
import { config } from '@/platform/config';

/** The notice that the airspace screen shows once to each user, by jurisdiction. */
export const DISCLAIMER_MODAL: { [jurisdiction: string]: { title: string; body: string } } = {
  [CountryCode.AUS]: {
    title: 'IMPORTANT NOTICE',
    body: 'The information provided is not for use in air navigation in Australia.',
  },
};

export type HelpCard = { title: string; body: string; button: string; url: string };

const page = (title: string, body: string, url: string): HelpCard => ({ title, body, button: 'Visit Website', url });
const email = (title: string, body: string, address: string): HelpCard => ({
  title,
  body,
  button: 'Send Email',
  url: `mailto:${address}`,
});

/** By resource, in the order in which they are shown. */
export const HELP_AND_RESOURCES = {
  Aerowynd: [
    email(
      'Contact Support',
      `Something not working or need help? Send an email to ${config.SUPPORT_EMAIL}`,
      config.SUPPORT_EMAIL,
    ),
    page('Knowledge Base', 'Access help and tips for using the app.', config.KNOWLEDGE_BASE_URL),
    email('Contact Sales', 'Want a demo or looking to upgrade?', config.SALES_EMAIL),
  ],
  CASA: [
    page(
      'Report Unsafe Drone Operations',
      'Use this link to report drone operations you think might have broken the drone safety rules.',
      config.CASA_UNSAFE_OPERATIONS_URL,
    ),
    page(
      'MyCASA Portal',
      'Apply for an Aviation Reference Number(ARN), access AviationWorx, update your contact details and apply for a range of approvals.',
      config.CASA_REFERENCE_NUMBER_URL,
    ),
  ],
  Airservices: [
    page('Aeronautical Information Package', 'Access the latest edition of the AIP here.', config.AIP_URL),
    page('NAIPS Login', "Access NAIPS to see the latest NOTAM's and weather information.", config.NAIPS_URL),
  ],
  ATSB: [
    {
      title: 'Immediately Reportable Matters',
      body: `Accidents and serious incidents, which affect the safety of aircraft must, in the first instance, be notified to the ATSB by telephone toll-free call (24 hour) ${config.ATSB_PHONE_NUMBER}.`,
      button: 'Call Now',
      url: `tel:${config.ATSB_PHONE_NUMBER.replace(/[^\d+]/g, '')}`,
    },
    page(
      'Aviation Accident or Incident Notification Form',
      'Need to report an accident or incident to the ATSB. Follow this link to lodge a report.',
      config.ATSB_NOTIFICATION_URL,
    ),
  ],
} satisfies Record<string, HelpCard[]>;

export type HelpResource = keyof typeof HELP_AND_RESOURCES;

/** Outside Australia, only Aerowynd's own resources are offered. */
export const getHelpResources = (jurisdiction?: string | null): HelpResource[] =>
  jurisdiction === CountryCode.AUS ? (Object.keys(HELP_AND_RESOURCES) as HelpResource[]) : ['Aerowynd'];
