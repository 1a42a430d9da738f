/**
 * Builds the lists that forms offer for states, countries, makes, model years, transmissions and
 * drivetrains. An option pairs a value, a number unless another type is given, with the text to
 * show. The lists are put together once, when the module is first loaded, and everything that
 * imports them shares the same arrays. State pairs are mapped to options, makes are passed on as
 * they are, and years are counted down from the newest to the oldest.
 */
export interface SelectOption<Value = number> {
  readonly value: Value;
  readonly label: string;
}

/** A state or country: the code as value and label, the name beside it. */
export interface RegionOption extends SelectOption<string> {
  /**
   * The long form of the code: California has 'CA' as value and label, and 'California' here.
   */
  readonly label2: string;
}

/**
 * Unlike the other lists, makes have no value and label, so code that expects a SelectOption has
 * to convert them first.
 */
export interface VehicleMake {
  readonly makeId: number;
  readonly make: string;
}

/**
 * The fifty states and the District of Columbia, each as a pair of code and name. Nothing sorts
 * them later, so a row's position here is its position in the list.
 */
const stateNames = [
  ['AL', 'Alabama'],
  ['AK', 'Alaska'],
  ['AZ', 'Arizona'],
  ['AR', 'Arkansas'],
  ['CA', 'California'],
  ['CO', 'Colorado'],
  ['CT', 'Connecticut'],
  ['DC', 'District of Columbia'],
  ['DE', 'Delaware'],
  ['FL', 'Florida'],
  ['GA', 'Georgia'],
  ['HI', 'Hawaii'],
  ['ID', 'Idaho'],
  ['IL', 'Illinois'],
  ['IN', 'Indiana'],
  ['IA', 'Iowa'],
  ['KS', 'Kansas'],
  ['KY', 'Kentucky'],
  ['LA', 'Louisiana'],
  ['ME', 'Maine'],
  ['MD', 'Maryland'],
  ['MA', 'Massachusetts'],
  ['MI', 'Michigan'],
  ['MN', 'Minnesota'],
  ['MS', 'Mississippi'],
  ['MO', 'Missouri'],
  ['MT', 'Montana'],
  ['NE', 'Nebraska'],
  ['NV', 'Nevada'],
  ['NH', 'New Hampshire'],
  ['NJ', 'New Jersey'],
  ['NM', 'New Mexico'],
  ['NY', 'New York'],
  ['NC', 'North Carolina'],
  ['ND', 'North Dakota'],
  ['OH', 'Ohio'],
  ['OK', 'Oklahoma'],
  ['OR', 'Oregon'],
  ['PA', 'Pennsylvania'],
  ['RI', 'Rhode Island'],
  ['SC', 'South Carolina'],
  ['SD', 'South Dakota'],
  ['TN', 'Tennessee'],
  ['TX', 'Texas'],
  ['UT', 'Utah'],
  ['VT', 'Vermont'],
  ['VA', 'Virginia'],
  ['WA', 'Washington'],
  ['WV', 'West Virginia'],
  ['WI', 'Wisconsin'],
  ['WY', 'Wyoming'],
] as const;

/**
 * Sorted by name with capitals before small letters, so a name in capitals precedes others with
 * the same initial. Nothing sorts the list at run time, so a new make has to be put in its place
 * by hand. The ids follow no order and have gaps: the first row has 43. Find a make by its makeId,
 * not by its index.
 */
const vehicleMakes: readonly VehicleMake[] = [
  { makeId: 43, make: 'AM General' },
  { makeId: 56, make: 'Acura' },
  { makeId: 16, make: 'Alfa Romeo' },
  { makeId: 75, make: 'Aston Martin' },
  { makeId: 83, make: 'Asuna' },
  { makeId: 71, make: 'Audi' },
  { makeId: 5, make: 'Avanti' },
  { makeId: 30, make: 'BMW' },
  { makeId: 67, make: 'Bentley' },
  { makeId: 32, make: 'Bertone' },
  { makeId: 88, make: 'Bugatti' },
  { makeId: 44, make: 'Buick' },
  { makeId: 45, make: 'Cadillac' },
  { makeId: 46, make: 'Chevrolet' },
  { makeId: 38, make: 'Chrysler' },
  { makeId: 270, make: 'Coda' },
  { makeId: 18, make: 'Daewoo' },
  { makeId: 19, make: 'Daihatsu' },
  { makeId: 59, make: 'DeTomaso' },
  { makeId: 39, make: 'Dodge' },
  { makeId: 40, make: 'Eagle' },
  { makeId: 24, make: 'Excalibur' },
  { makeId: 254, make: 'FAW' },
  { makeId: 76, make: 'Ferrari' },
  { makeId: 7, make: 'Fiat' },
  { makeId: 275, make: 'Fisker' },
  { makeId: 52, make: 'Ford' },
  { makeId: 255, make: 'Foton' },
  { makeId: 147, make: 'Freightliner' },
  { makeId: 47, make: 'GMC' },
  { makeId: 48, make: 'Geo' },
  { makeId: 256, make: 'Giant Motors' },
  { makeId: 57, make: 'Honda' },
  { makeId: 86, make: 'Hummer' },
  { makeId: 3, make: 'Hyundai' },
  { makeId: 66, make: 'Infiniti' },
  { makeId: 36, make: 'Isuzu' },
  { makeId: 20, make: 'Jaguar' },
  { makeId: 41, make: 'Jeep' },
  { makeId: 21, make: 'Kia' },
  { makeId: 84, make: 'Lada' },
  { makeId: 25, make: 'Laforza' },
  { makeId: 37, make: 'Lamborghini' },
  { makeId: 11, make: 'Land Rover' },
  { makeId: 73, make: 'Lexus' },
  { makeId: 53, make: 'Lincoln' },
  { makeId: 79, make: 'Lotus' },
  { makeId: 62, make: 'MG' },
  { makeId: 77, make: 'Maserati' },
  { makeId: 274, make: 'Mastretta' },
  { makeId: 60, make: 'Maybach' },
  { makeId: 78, make: 'Mazda' },
  { makeId: 272, make: 'McLaren' },
  { makeId: 61, make: 'Mercedes-Benz' },
  { makeId: 54, make: 'Mercury' },
  { makeId: 55, make: 'Merkur' },
  { makeId: 31, make: 'Mini' },
  { makeId: 70, make: 'Mitsubishi' },
  { makeId: 12, make: 'Morgan' },
  { makeId: 65, make: 'Nissan' },
  { makeId: 49, make: 'Oldsmobile' },
  { makeId: 35, make: 'Panoz' },
  { makeId: 27, make: 'Peugeot' },
  { makeId: 42, make: 'Plymouth' },
  { makeId: 50, make: 'Pontiac' },
  { makeId: 2, make: 'Porsche' },
  { makeId: 33, make: 'Qvale' },
  { makeId: 260, make: 'Ram' },
  { makeId: 23, make: 'Renault' },
  { makeId: 68, make: 'Rolls Royce' },
  { makeId: 10, make: 'Rover' },
  { makeId: 273, make: 'SRT' },
  { makeId: 63, make: 'Saab' },
  { makeId: 28, make: 'Saleen' },
  { makeId: 51, make: 'Saturn' },
  { makeId: 85, make: 'Scion' },
  { makeId: 257, make: 'Seat' },
  { makeId: 29, make: 'Shelby' },
  { makeId: 135, make: 'Smart' },
  { makeId: 258, make: 'SsangYong' },
  { makeId: 58, make: 'Sterling' },
  { makeId: 13, make: 'Subaru' },
  { makeId: 1, make: 'Suzuki' },
  { makeId: 259, make: 'Tesla' },
  { makeId: 74, make: 'Toyota' },
  { makeId: 271, make: 'VPG' },
  { makeId: 72, make: 'Volkswagen' },
  { makeId: 26, make: 'Volvo' },
  { makeId: 251, make: 'Workhorse' },
  { makeId: 15, make: 'Yugo' },
];

/**
 * The last year offered. The length of the year list counts both ends, hence its + 1.
 */
const oldestYear = 1984;
/**
 * Next year's models are offered too. If the clock says 2030, this is 2031 and the list has 2031 -
 * 1984 + 1 = 48 entries, from 2031 at index 0 to 1984 at index 47. The clock is read only on
 * loading, so a page left open over New Year keeps its list.
 */
const newestYear = new Date().getFullYear() + 1;

/**
 * The label is the bare number without a thousands separator: 2031 becomes '2031'.
 */
function yearOption(value: number): SelectOption {
  return { value, label: String(value) };
}

/**
 * A new list has to be declared here as well as filled in SELECT_LISTS. The readonly types stop
 * changes at compile time only; the shared arrays are not frozen.
 */
interface SelectLists {
  readonly states: readonly RegionOption[];
  readonly vehicleMakes: readonly VehicleMake[];
  readonly vehicleYears: readonly SelectOption[];
  /**
   * The numbers count within their own list: 1 is an automatic transmission here but front wheel
   * drive in drivetrainList.
   */
  readonly vehicleTransmission: readonly SelectOption[];
  readonly drivetrainList: readonly SelectOption[];
  /**
   * Has the same shape as states, though it holds a single entry.
   */
  readonly countries: readonly RegionOption[];
}

/** The option lists of the forms, each in the order in which it is offered. */
export const SELECT_LISTS: SelectLists = {
  states: stateNames.map(([code, name]) => ({ value: code, label: code, label2: name })),
  vehicleMakes,
  vehicleYears: Array.from({ length: newestYear - oldestYear + 1 }, (_, age) => yearOption(newestYear - age)),
  vehicleTransmission: [
    { value: 1, label: 'Automatic' },
    { value: 2, label: 'Manual' },
  ],
  drivetrainList: [
    { value: 1, label: 'Front Wheel Drive' },
    { value: 2, label: 'Rear Wheel Drive' },
    { value: 3, label: '4wd/Awd' },
  ],
  countries: [{ value: 'US', label: 'US', label2: 'United States of America' }],
};
