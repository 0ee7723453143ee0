/*
 * Gives each of the three input types its icon, the type of the device's own input, the pattern of
 * that input's text and the message for unreadable text, so that the field can look these up
 * without telling cases apart.
 */
import { DataType } from '@sdk';
import { CommonTK } from '@library/foundation/dictionaries/common';

export type DateInputType = DataType.Date | DataType.Time | DataType.DateTime;

/** What differs between dates, times and both. The device's own pickers write no seconds. */
export const dateInputKinds = {
  [DataType.Date]: {
    icon: 'date',
    nativeType: 'date',
    nativeFormat: 'yyyy-MM-dd',
    unreadable: CommonTK.DateInvalidErrorMessage,
  },
  [DataType.Time]: {
    icon: 'time',
    nativeType: 'time',
    nativeFormat: 'HH:mm',
    unreadable: CommonTK.TimeInvalidErrorMessage,
  },
  [DataType.DateTime]: {
    icon: 'dateTime',
    nativeType: 'datetime-local',
    nativeFormat: "yyyy-MM-dd'T'HH:mm",
    unreadable: CommonTK.DatetimeInvalidErrorMessage,
  },
};
