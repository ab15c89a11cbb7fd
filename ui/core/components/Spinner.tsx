import { LoaderCircle } from 'lucide-react'
import './Spinner.css'

/** Only inside a control, a tree toggle or a notice; whole areas load behind a skeleton. */
export function Spinner() {
  return <LoaderCircle className="app-spinner" />
}
