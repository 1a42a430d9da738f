/*
 * Holds two technicians and the ratings that customers gave them, linked by `providerId`. The
 * average and the count on a technician are fixed values: they are not worked out from the
 * ratings, which are far fewer. Technician 61 has 13 ratings, two written out and eleven
 * generated, and technician 62 has one.
 */
import { onDay } from '../dates.ts';

/** The technicians. `profileUrl` is the address of their public page. */
export const technicians = [
  {
    providerId: 61,
    profileUrl: 'dana-whitfield',
    firstName: 'Dana',
    lastName: 'Whitfield',
    phone: '206-555-0161',
    photoUrl: '',
    ratingAvg: 4.9,
    ratingCount: 212,
    description: 'Twenty years of brakes, steering and suspension.',
    certAse: true,
    certMasterTech: true,
    certAC: true,
  },
  {
    providerId: 62,
    profileUrl: 'marcus-odell',
    firstName: 'Marcus',
    lastName: 'Odell',
    phone: '206-555-0162',
    photoUrl: '',
    ratingAvg: 4.7,
    ratingCount: 98,
    description: 'Finds the fault that the last workshop did not.',
    certAse: true,
    certEmissions: true,
  },
];

/** More than one page of ratings, one of them without a comment. */
const olderRatings = () =>
  ['Ana', 'Ben', 'Cho', 'Dev', 'Eli', 'Fay', 'Gus', 'Hal', 'Ines', 'Jo', ''].map((firstName, index) => ({
    providerId: 61,
    rating: 4 + (index % 2),
    firstName: firstName || 'Kim',
    city: 'Seattle',
    state: 'WA',
    createDate: onDay(-40 - index * 12, 11),
    comment: firstName && 'Came to my driveway and was done before lunch.',
  }));

/**
 * The list is built anew at each call, along with its dates. The generated ratings alternate
 * between 4 and 5 and lie 12 days apart, from day -40 to day -160. The last of them has an empty
 * name, which becomes 'Kim' and leaves the comment empty.
 */
export const ratings = () => [
  {
    providerId: 61,
    rating: 5,
    firstName: 'Ruth',
    city: 'Seattle',
    state: 'WA',
    createDate: onDay(-9, 17),
    comment: 'On time, friendly and very thorough.',
  },
  {
    providerId: 61,
    rating: 5,
    firstName: 'Ken',
    city: 'Renton',
    state: 'WA',
    createDate: onDay(-30, 12),
    comment: 'Explained every step.',
  },
  {
    providerId: 62,
    rating: 4,
    firstName: 'Ivy',
    city: 'Seattle',
    state: 'WA',
    createDate: onDay(-14, 15),
    comment: 'Good work, a little late.',
  },
  ...olderRatings(),
];
