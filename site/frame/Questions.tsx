import { ChevronDown, CircleHelp } from 'lucide-react'
import { PlaceNumber } from './PlaceNumber.tsx'

export interface Question {
  readonly question: string
  readonly answer: string
}

interface QuestionsProps {
  readonly questions: readonly Question[]
  /** What stands before each question. */
  readonly mark?: 'icon' | 'number'
}

/** Closed at first; each opens by itself, without a script. */
export function Questions({ questions, mark }: QuestionsProps) {
  return (
    <div className="qv-questions">
      {questions.map(({ question, answer }, index) => (
        <details key={question}>
          <summary>
            {mark === 'icon' && <CircleHelp className="is-first" />}
            {mark === 'number' && <PlaceNumber index={index} />}
            {question}
            <ChevronDown />
          </summary>
          <p>{answer}</p>
        </details>
      ))}
    </div>
  )
}
