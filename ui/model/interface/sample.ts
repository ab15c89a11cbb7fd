import { ExactNumber, readNumberText } from '../json/exactNumber.ts'
import { formatJson, isPlainObject, parseJson } from '../json/jsonText.ts'
import { rowsToObject } from '../rowObject.ts'
import type { InterfaceField, InterfaceMappingRow, InterfaceSpecContent } from './content.ts'
import type { MappingSide } from './mappingRows.ts'

/** The content after a change, in which the sample of each changed list of mappings follows it. */
export function withSamplesInStep(
  before: InterfaceSpecContent,
  after: InterfaceSpecContent,
): InterfaceSpecContent {
  let { requestSample, responseSample } = after
  if (after.requestMappings !== before.requestMappings) {
    requestSample = mappingRowsToSample(after.requestMappings, 'source', requestSample)
  }
  if (after.responseMappings !== before.responseMappings) {
    responseSample = mappingRowsToSample(after.responseMappings, 'target', responseSample)
  }
  return { ...after, requestSample, responseSample }
}

/**
 * The sample JSON text of one side of the mappings. Values typed into the previous sample stay
 * where the fields give no example; a text that is no JSON may be half typed, and stays whole.
 */
export function mappingRowsToSample(
  rows: readonly InterfaceMappingRow[],
  side: MappingSide,
  previousSample: string,
): string {
  const previousValue = parseJsonOrNothing(previousSample)
  if (previousValue === undefined && previousSample.trim()) return previousSample
  const sample = rowsToObject(
    rows,
    {
      nameOf: (row) => row[side].name,
      typeOf: (row) => row[side].type,
      plainValueOf: (row, previous) => sampleValue(row[side], previous),
    },
    previousValue,
  )
  return formatJson(sample)
}

function sampleValue({ type, example }: InterfaceField, previous: unknown): unknown {
  const text = example.trim()
  switch (type) {
    case 'OBJECT':
      return isPlainObject(previous) ? previous : {}
    case 'ARRAY':
      return Array.isArray(previous) ? previous : []
    case 'NUMBER':
    case 'INT':
    case 'DECIMAL': {
      const isNumber = typeof previous === 'number' || previous instanceof ExactNumber
      return !text && isNumber ? previous : readNumberText(text)
    }
    case 'BOOLEAN':
      return !text && typeof previous === 'boolean' ? previous : text.toLowerCase() === 'true'
    default:
      return !text && typeof previous === 'string' ? previous : text
  }
}

function parseJsonOrNothing(text: string): unknown {
  try {
    return parseJson(text)
  } catch {
    return undefined
  }
}
