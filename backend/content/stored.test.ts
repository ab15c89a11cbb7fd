import { expect, test } from 'vitest'
import { fullDocuments } from '../testing/fullContents.ts'
import { EMPTY_API } from './content.ts'
import { fromStored, toStored } from './stored.ts'

test.each(Object.entries({ ...fullDocuments, EMPTY_API }))(
  'nothing of %s is lost when it is stored',
  (_, content) => {
    expect(fromStored(toStored(content).content)).toEqual(content)
  },
)
