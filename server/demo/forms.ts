import type { Control, Form } from '../types';

type Section = { name: string; description?: string; repeatingGroup?: boolean; controls: Control[] };

const form = (formId: number, formName: string, ...sections: Section[]): Form => ({
  formId,
  formVersionId: formId + 1000,
  formName,
  sections: sections.map((section, index) => ({ id: index + 1, description: '', repeatingGroup: false, ...section })),
});

const control = (id: number, type: Control['type'], label: string, more: Partial<Control> = {}): Control => ({
  id,
  type,
  label,
  description: '',
  required: false,
  ...more,
});
const required = true;

export const forms: Form[] = [
  form(901, 'Site check', {
    name: 'Site',
    description: 'Walk around the site before you unpack.',
    controls: [
      control(1, 'text', 'Who did you report to on site?', { required }),
      control(2, 'text', 'Where do bystanders wait?', { required }),
      control(3, 'textarea', 'Anything unusual?'),
    ],
  }),
  form(
    902,
    'All controls',
    {
      name: 'Before departure',
      controls: [
        control(1, 'text', 'Vehicle', {
          required,
          config: { max: 40 },
          description: 'Number plate, up to 40 characters',
        }),
        control(2, 'textarea', 'Route and access'),
        control(3, 'number', 'Charged batteries', { required, config: { min: 5, max: 10 } }),
        control(4, 'range', 'How rested is the crew?', { config: { min: 0, max: 10 } }),
        control(5, 'single-select', 'Sky', {
          options: [
            { value: '1', name: 'Clear' },
            { value: '2', name: 'Cloudy' },
          ],
        }),
        control(6, 'boolean', 'Is the client on site?'),
        control(7, 'checkbox', 'First-aid kit packed'),
        control(8, 'warning', 'Batteries', { description: 'Never leave charged batteries in a hot car.' }),
        control(9, 'info', 'Weather', { description: 'The forecast is updated every three hours.' }),
        control(10, 'warning-with-acknowledgement', 'Fire danger', {
          required,
          description: 'On days of total fire ban, fuel-powered aircraft stay on the ground.',
        }),
      ],
    },
    {
      name: 'Loads and pictures',
      controls: [
        control(11, 'number', 'Weight of the camera (g)'),
        control(12, 'number', 'Weight of the lamp (g)'),
        control(13, 'number', 'Weight of other loads (g)'),
        control(14, 'calculated', 'All loads (g)', { inputControlIds: [11, 12, 13], config: { operator: 'sum' } }),
        control(15, 'number', 'Wind on the ground (m/s)'),
        control(16, 'text', 'How do you allow for the wind?', {
          displayCondition: { subjectControlId: 15, comparator: 'BETWEEN', values: ['3', '7'] },
        }),
        control(17, 'text', 'Who knows the route?', {
          displayCondition: { subjectControlId: 2, comparator: 'NOT_EQUAL', values: ['x'] },
        }),
        control(18, 'number', 'People in the vehicle', { config: { min: 1 } }),
        control(19, 'image', 'Photo of the packed vehicle'),
      ],
    },
  ),
  form(903, 'Crew list', {
    name: 'Crew member',
    repeatingGroup: true,
    controls: [control(1, 'text', 'Name', { required }), control(2, 'boolean', 'Briefed?')],
  }),
  form(904, 'Checklist', {
    name: 'Ready to fly',
    controls: [
      control(1, 'text', 'Takeoff point', { required }),
      control(2, 'checkbox', 'Takeoff area is clear of people', { required }),
    ],
  }),
  form(905, 'Landing report', {
    name: 'Landing',
    controls: [control(1, 'textarea', 'How did the flight end?', { required })],
  }),
  form(906, 'Debrief', {
    name: 'Debrief',
    controls: [control(1, 'textarea', 'What went well, what should change?', { required })],
  }),
  form(907, 'RPA check', {
    name: 'Kestrel K4',
    controls: [control(1, 'boolean', 'Arms locked, propellers undamaged?', { required })],
  }),
  form(908, 'General RPA check', {
    name: 'Aircraft',
    controls: [control(1, 'boolean', 'Aircraft undamaged?', { required })],
  }),
  form(909, 'Authority request', {
    name: 'Request',
    controls: [control(1, 'text', 'Why does this flight need the permission?', { required })],
  }),
  form(910, 'Plan A', { name: 'Plan A', controls: [control(1, 'text', 'First choice of takeoff point')] }),
  form(911, 'Plan B', { name: 'Plan B', controls: [control(1, 'text', 'Takeoff point if the first is taken')] }),
  form(912, 'Flight note', { name: 'In flight', controls: [control(1, 'text', 'Note')] }),
];

export const photos: { [id: number]: { name: string; instructions: string; minimumInstances: number } } = {
  951: { name: 'Site photo', instructions: 'Show the takeoff area and what surrounds it.', minimumInstances: 1 },
  952: { name: 'RPA photo', instructions: 'Show the aircraft from above after the landing.', minimumInstances: 1 },
  953: { name: 'Extra photo', instructions: 'Anything that the office should see.', minimumInstances: 0 },
};
