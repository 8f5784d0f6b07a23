import type { HelpText } from '../types';

const texts: { [title: string]: string } = {
  'Mission Name': 'A short name by which the crew finds the mission, such as the place and the task.',
  Project: 'The project that this mission counts towards. Leave it empty when it belongs to none.',
  Workgroup: 'The team that flies the mission. Its usual workflow, type and height are filled in for you.',
  'Mission Objective': 'What the mission is to achieve, chosen from the objectives of your organisation.',
  'Mission Objective Description': 'Say in your own words what has to be done and what the client expects.',
  'Mission Location':
    'Draw the flight area, the takeoff and landing points and everything the crew must stay clear of.',
  'Mission Type': 'The kind of operation. It decides how the flight hours are counted in reports.',
  'Mission Workflow': 'The set of checklists, forms and approvals that this mission has to go through.',
  RPA: 'The aircraft that may fly in this mission. Aircraft that are not serviceable cannot be flown.',
  Equipment: 'Cameras, controllers and other equipment that the crew takes along.',
  'Remote Pilot in Command': 'The person who answers for the safety of the whole mission.',
  Crew: 'Everyone else who takes part, each with a role.',
  'Crew Notes': 'Anything that the crew should know: access to the site, keys, parking, people to call.',
  'Time Zone': 'The time zone of the site. Planned times are shown in it.',
  'Planned Time / UTC': 'When the first takeoff is planned, in the time of the site and in UTC.',
  'Estimated Duration': 'The time from the first takeoff to the last landing.',
  'Time of Day': 'Whether the mission flies by day, by night or both. Night flights may need a further rating.',
  'Visual Line of Sight': 'Whether the pilot sees the aircraft at all times, with observers, or flies beyond sight.',
  'Expected Maximum Height': 'The greatest height above ground that any flight will reach.',
  'Emergency Contacts': 'Whom to call when something goes wrong, with telephone numbers.',
  'Radio Frequencies': 'Frequencies that the crew monitors or calls on.',
};

export const help: HelpText[] = Object.entries(texts).map(([helpTitle, helpText]) => ({
  screen: 'mission-edit-v2-dialogue',
  helpTitle,
  helpText,
}));
