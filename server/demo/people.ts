import type { Person } from '../types';

type Login = Person & {
  username: string;
  password: string;
  phoneNumber: string | null;
  personalOrganisationId: number;
  defaultOrganisationId: number;
  /** The login that the NOTAM service accepts. */
  notamLogin: { identifier: string; credentials: string } | null;
};

/** People who can sign in; the username is their e-mail address. */
export const logins: Login[] = [
  {
    id: 7,
    firstName: 'Ann',
    lastName: 'Lee',
    username: 'ann@example.test',
    password: 'ann',
    phoneNumber: '+61 2 5550 1107',
    personalOrganisationId: 11,
    defaultOrganisationId: 12,
    notamLogin: { identifier: 'ann', credentials: 'notam' },
  },
  {
    id: 8,
    firstName: 'Ben',
    lastName: 'Cole',
    username: 'ben@example.test',
    password: 'ben',
    phoneNumber: '+61 2 5550 1108',
    personalOrganisationId: 18,
    defaultOrganisationId: 13,
    notamLogin: { identifier: 'ben', credentials: 'notam' },
  },
  {
    id: 9,
    firstName: 'Cara',
    lastName: 'Diaz',
    username: 'cara@example.test',
    password: 'cara',
    phoneNumber: null,
    personalOrganisationId: 15,
    defaultOrganisationId: 15,
    notamLogin: null,
  },
];

const person = ({ id, firstName, lastName }: Person): Person => ({ id, firstName, lastName });

export const olga: Person = { id: 21, firstName: 'Olga', lastName: 'Reed' };
export const people: Person[] = [...logins.map(person), olga, { id: 22, firstName: 'Sam', lastName: 'Ito' }];

export const personOf = (id: number): Person | undefined => people.find((one) => one.id === id);
