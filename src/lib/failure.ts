import { type Fields, isRecord } from './isRecord';

/** What went wrong, as far as it says so itself. Screens choose their words by it. */
export type Failure = {
  /** 0: no answer came. */
  status: number | null;
  code: string | null;
  /** The part of the input that was refused. */
  field: string | null;
  message: string;
};

const fieldsOf = (value: unknown): Fields => (isRecord(value) ? value : {});

/** The answer of the server speaks first, and in it the details. */
const placesOf = (failure: Fields): readonly Fields[] =>
  [failure.responseBody, fieldsOf(failure.response).data, failure].flatMap((place) => {
    const fields = fieldsOf(place);
    return [fieldsOf(fields.detail), fields];
  });

function firstText(places: readonly Fields[], name: string): string | null {
  const value = places.map((place) => place[name]).find((one) => one !== undefined && one !== null);
  return typeof value === 'string' && value ? value : null;
}

/** Failures come from the request core, from libraries, as records of the server or as bare texts. */
export function readFailure(failure: unknown): Failure {
  if (typeof failure === 'string') return { status: null, code: null, field: null, message: failure.trim() };
  const own = fieldsOf(failure);
  const places = placesOf(own);
  return {
    status: typeof own.status === 'number' ? own.status : null,
    code: firstText([...places, { code: own.error_code }], 'code'),
    field: firstText(places, 'field'),
    message: typeof own.message === 'string' ? own.message.trim() : '',
  };
}

/** Nobody knows whether the server has done what it was asked for. */
export const isUnanswered = (failure: unknown): boolean => {
  const { status } = readFailure(failure);
  return !status || status >= 500;
};
