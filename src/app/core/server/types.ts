/** A many-to-one value, or a row of a name search: id and display name. The server gives false for an empty one. */
export type IdNamePair = [id: number, name: string];
/** A many-to-one; false where nothing is linked. */
export type Pair = IdNamePair | false;
/** A text field; false where it is empty. */
export type Text = string | false;

/** What every record of the server has. */
export interface RecordRow {
  id: number;
  /** When it was last written; told where it is asked for. */
  write_date?: string | false;
}

export type DomainOperator = '=' | '!=' | '<' | '<=' | '>' | '>=' | 'in' | 'not in' | 'ilike' | 'child_of';

/** One condition of a search. */
export type DomainTerm = [field: string, operator: DomainOperator, value: unknown];

/** Conditions that all hold, unless a prefix "|" or "&" combines the two that follow it. */
export type Domain = (DomainTerm | '|' | '&')[];

/** Commands inside the value of a one-to-many or many-to-many field that is written. */
export type RelationCreate = [0, false, Record<string, unknown>];
export type RelationUpdate = [1, number, Record<string, unknown>];
export type RelationDelete = [2, number, false];
export type RelationUnlink = [3, number, false];
export type RelationLink = [4, number, false];
export type RelationReplace = [6, false, unknown[]];
export type RelationCommand =
  RelationCreate | RelationUpdate | RelationDelete | RelationUnlink | RelationLink | RelationReplace;

/** The value of one relation field in a write: its commands, run in order. */
export type RelationCommandList = RelationCommand[];

/** A workflow button pressed on records: `args` holds the record ids and the context. */
export interface CallButtonParams {
  model: string;
  method: string;
  domain_id: number | null;
  /** The signed-in user; some buttons go without. */
  context_id?: number | null;
  args: unknown[];
}

/** Server field names that a screen asks for; each record kind has its own sets. */
export type FieldList = readonly string[];
