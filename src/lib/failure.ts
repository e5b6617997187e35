import { type Fields, isRecord } from './isRecord';

export type Failure = {
  /** 0 if the server didn't answer. Null if the error has no status. */
  status: number | null;
  code: string | null;
  field: string | null;
  message: string;
};

const fieldsOf = (value: unknown): Fields => (isRecord(value) ? value : {});

/** Searched in this order: the server's response, then the error itself, each with its `detail` first. */
const placesOf = (failure: Fields): readonly Fields[] =>
  [failure.responseBody, fieldsOf(failure.response).data, failure].flatMap((place) => {
    const fields = fieldsOf(place);
    return [fieldsOf(fields.detail), fields];
  });

function firstText(places: readonly Fields[], name: string): string | null {
  const value = places.map((place) => place[name]).find((one) => one !== undefined && one !== null);
  return typeof value === 'string' && value ? value : null;
}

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

/** True if the server may or may not have carried out the request. */
export const isUnanswered = (failure: unknown): boolean => {
  const { status } = readFailure(failure);
  return !status || status >= 500;
};
